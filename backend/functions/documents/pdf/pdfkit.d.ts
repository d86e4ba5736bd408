declare namespace PDFKit.Mixins {
  interface PDFFont {
    /** Missing in the package's types: a font that is parsed already. */
    registerFont(name: string, font: import('fontkit').Font): this;
  }
}
