import { useT } from '../../i18n.tsx'
import { SearchInput, type SearchInputProps } from '../../ui/index.ts'

/** The search over a list. One text names it and stands in it while it is empty. */
export function ListSearch({ label, ...props }: SearchInputProps & { label: string }) {
  const t = useT()
  return (
    <SearchInput
      inputSize="sm"
      placeholder={label}
      aria-label={label}
      clearLabel={t('ui.clearSearch')}
      {...props}
    />
  )
}
