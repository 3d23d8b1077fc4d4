/** A style sheet that the page holds once, however many views ask for it by this name. */
export function Keyframes({ name, css }: { name: string; css: string }) {
  return (
    <style href={name} precedence="keyframes">
      {css}
    </style>
  )
}
