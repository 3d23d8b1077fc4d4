@rem npm scripts say "exec" so that no shell stands between a signal and the program. Windows has no such command.
@%*
