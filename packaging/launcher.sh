#!/bin/sh
# Under Wayland no window can be placed, so the projector's could cover the operator's own screen.
# Electron chooses its platform before any script of the program runs: the switch must be on the command line.
case " $*" in
  *" --ozone-platform"*) ;;
  *) [ -z "$DISPLAY" ] || set -- --ozone-platform=x11 "$@" ;;
esac
exec "$(readlink -f "$0")-bin" "$@"
