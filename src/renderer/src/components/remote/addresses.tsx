/*
 * Shows an address in two forms: as a QR code to scan and as a button that copies it. Both take
 * the address as it is given.
 */
import { toDataURL } from 'qrcode'
import { useT } from '../../i18n.tsx'
import { Button, cn, Icon, Skeleton, Tooltip } from '../../ui/index.ts'
import { useAnswer } from '../../utils/hooks/use-answer.ts'
import { copyText } from '../../utils/input/clipboard.ts'

const QR_SIZE = 156

export function QRImage({ value }: { value: string }) {
  // Drawn at 2 * 156 = 312 pixels and shown at 156, so it stays sharp on dense screens. The
  // skeleton has the same size, so nothing moves when the image arrives.
  const src = useAnswer(value, () => toDataURL(value, { margin: 1, width: 2 * QR_SIZE }).catch(() => ''))
  const size = { width: QR_SIZE, height: QR_SIZE }
  return src ? (
    <img src={src} alt={value} draggable={false} className="rounded-inner" style={size} />
  ) : (
    <Skeleton style={size} />
  )
}

/**
 * The address may wrap anywhere and is never cut short, so it can also be read off and typed.
 */
export function CopyUrl({ url, className }: { url: string; className?: string }) {
  const t = useT()
  return (
    <Tooltip label={t('remoteControl.copy')}>
      <Button
        variant="ghost"
        size="sm"
        aria-label={t('remoteControl.copyAddress', { url })}
        className={cn('h-auto min-h-8 py-1 whitespace-normal', className)}
        onClick={() => copyText(url, t('remoteControl.copied'))}
      >
        <Icon name="copy" size={14} />
        <span className="min-w-0 text-left font-mono text-caption font-normal wrap-anywhere">{url}</span>
      </Button>
    </Tooltip>
  )
}
