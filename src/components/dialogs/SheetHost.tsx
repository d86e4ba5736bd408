/** Where sheets opened from its children show. */
export { BottomSheetModalProvider as SheetHost } from '@gorhom/bottom-sheet';
