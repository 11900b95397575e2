#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "interfaces/IKwAddParams.h"
#include "interfaces/IKwLastError.h"
#include "platform/object/Ref.h"
#include "platform/object/Result.h"

namespace folioport {

/// Builds a PDF file call by call (class CPDFWriter, which takes the drawing commands of IKwRenderer as well).
///
/// Lengths are points from the page's lower left corner, angles degrees, colours and alphas go from 0 to 1. Most calls
/// act on a current object: the page, font, image, destination, annotation or outline item that was last made or
/// chosen. Indexes count from 0 in the order of making; choosing one that doesn't exist leaves none current. A refused
/// call changes nothing and blocks nothing. Only after data was lost, on a full disk, every later call fails.
class IPDFWriter : public virtual IKwLastError, public virtual IKwAddParams {
public:
    // The document and its pages

    /// Drops the document that there was. Without a document all other calls answer 0x80040625.
    virtual HRESULT CreatePDF() = 0;
    virtual HRESULT DeletePDF() = 0;
    /// The older file stays when this fails. The document is kept, and can be continued and saved again.
    virtual HRESULT SaveToFile(const std::filesystem::path& file) = 0;
    /// Of the last call but these two; LastError() tells more.
    virtual HRESULT GetLastErrorCode(HRESULT& code) = 0;
    virtual HRESULT GetLastErrorString(std::string& text) = 0;
    /// What is compressed from now on, as a sum: 1 page contents, 2 images, 4 fonts.
    virtual HRESULT SetPDFCompressionMode(std::int32_t flags) = 0;

    /// What is seen beside the page: 0 nothing, 1 the outline, 2 thumbnails; 3 is the full screen.
    virtual HRESULT SetPDFPageMode(std::int32_t mode) = 0;
    virtual HRESULT GetPDFPageMode(std::int32_t& mode) = 0;
    /// 0 a single page, 1 one column, 2 and 3 two columns with odd pages left or right; 4 is answered while none is
    /// set.
    virtual HRESULT SetPDFPageLayout(std::int32_t layout) = 0;
    virtual HRESULT GetPDFPageLayout(std::int32_t& layout) = 0;
    /// A sum: 1, 2 and 4 hide tool bar, menu bar and controls, 8 fits the window, 16 centres it.
    virtual HRESULT SetPDFViewerPreference(std::int32_t flags) = 0;
    virtual HRESULT GetPDFViewerPreference(std::int32_t& flags) = 0;
    /// The document opens at the current destination; the argument has no meaning.
    virtual HRESULT SetPDFOpenAction(std::int32_t action) = 0;
    /// Numbers the pages from `pageIndex` on: 0 decimal, 1 and 2 Roman, 3 and 4 letters, each first in capitals.
    virtual HRESULT AddLabel(std::int32_t pageIndex, std::int32_t style, std::int32_t firstNumber,
                             const std::string& prefix) = 0;

    /// 0 and 1 are the dates of making and changing; 2 author, 3 creator, 4 producer, 5 title, 6 subject, 7 keywords.
    virtual HRESULT GetInfoItem(std::int32_t item, std::optional<std::string>& text) = 0;
    virtual HRESULT SetInfoItem(std::int32_t item, const std::string& text) = 0;
    /// `zoneSign` is '+', '-', 'Z', or ' ' for no zone.
    virtual HRESULT SetInfoDateItem(std::int32_t item, std::int32_t year, std::int32_t month, std::int32_t day,
                                    std::int32_t hour, std::int32_t minutes, std::int32_t seconds,
                                    std::int32_t zoneSign, std::int32_t zoneHours, std::int32_t zoneMinutes) = 0;

    /// Turns encryption on; two empty passwords do nothing. Permission and mode can only be set after it.
    virtual HRESULT SetPDFPassword(const std::string& ownerPassword, const std::string& userPassword) = 0;
    /// The entry "P" of the file; -4 at first.
    virtual HRESULT SetPDFPermission(std::int32_t permission) = 0;
    /// Mode 2, at first, has a key of 5 bytes; mode 3 one of 5 to 16, where 0 means 16.
    virtual HRESULT SetPDFEncryptionMode(std::int32_t mode, std::int32_t keyLength) = 0;
    virtual HRESULT SetEncryptOn() = 0;
    virtual HRESULT SetEncryptOff() = 0;

    /// An A4 page at the end, which becomes the current one.
    virtual HRESULT AddNewPage() = 0;
    virtual HRESULT GetPagesCount(std::int32_t& count) = 0;
    /// S_FALSE when there is no such page.
    virtual HRESULT SetCurrentPage(std::int32_t index) = 0;
    /// -1 without a page.
    virtual HRESULT GetCurrentPageIndex(std::int32_t& index) = 0;
    /// From 1 to 14,400.
    virtual HRESULT SetPageWidth(double width) = 0;
    virtual HRESULT SetPageHeight(double height) = 0;
    virtual HRESULT GetWidth(double& width) = 0;
    virtual HRESULT GetHeight(double& height) = 0;
    /// Sizes from 0 on: Letter, Legal, A3, A4, A5, B4, B5, Executive, 4 × 6, 4 × 8 and 5 × 7 inches, Comm10. Direction
    /// 0 is portrait, 1 landscape.
    virtual HRESULT SetSize(std::int32_t size, std::int32_t direction) = 0;
    /// A multiple of 90 that isn't negative.
    virtual HRESULT SetRotate(std::int32_t angle) = 0;
    /// Kinds: 0 to 3 wipe, 4 to 7 split, 8 and 9 box, 10 and 11 blinds, 12 dissolve, 13 to 15 glitter, 16 replace.
    /// Times are seconds.
    virtual HRESULT SetSlideShow(std::int32_t kind, double displayTime, double transitionTime) = 0;

    // The graphics state of the current page

    /// At most 27 deep.
    virtual HRESULT GSave() = 0;
    /// Does nothing without a saved state.
    virtual HRESULT GRestore() = 0;
    virtual HRESULT GetGStateDepth(std::int32_t& depth) = 0;
    /// What is open: 1 nothing, 2 a path, 4 a text object, 8 a clipping path. Each operator is refused with 0x80040651
    /// where PDF doesn't allow it.
    virtual HRESULT GetGMode(std::int32_t& mode) = 0;
    virtual HRESULT Concat(double a, double b, double c, double d, double x, double y) = 0;

    virtual HRESULT SetLineWidth(double width) = 0;
    virtual HRESULT GetLineWidth(double& width) = 0;
    virtual HRESULT SetLineCap(std::int32_t cap) = 0;
    virtual HRESULT GetLineCap(std::int32_t& cap) = 0;
    virtual HRESULT SetLineJoin(std::int32_t join) = 0;
    virtual HRESULT GetLineJoin(std::int32_t& join) = 0;
    virtual HRESULT SetMiterLimit(double limit) = 0;
    virtual HRESULT GetMiterLimit(double& limit) = 0;
    /// At most 8 lengths, each from 0 to 100.
    virtual HRESULT SetDash(std::span<const double> pattern, double phase) = 0;
    virtual HRESULT GetDash(std::vector<double>& pattern, double& phase) = 0;
    virtual HRESULT SetFlat(double flatness) = 0;
    virtual HRESULT GetFlat(double& flatness) = 0;

    virtual HRESULT SetGrayStroke(double gray) = 0;
    /// The getters of a colour answer zeros while it is of another space.
    virtual HRESULT GetGrayStroke(double& gray) = 0;
    virtual HRESULT SetGrayFill(double gray) = 0;
    virtual HRESULT GetGrayFill(double& gray) = 0;
    virtual HRESULT SetRGBStroke(double red, double green, double blue) = 0;
    virtual HRESULT GetRGBStroke(double& red, double& green, double& blue) = 0;
    virtual HRESULT SetRGBFill(double red, double green, double blue) = 0;
    virtual HRESULT GetRGBFill(double& red, double& green, double& blue) = 0;
    virtual HRESULT SetCMYKStroke(double cyan, double magenta, double yellow, double black) = 0;
    virtual HRESULT GetCMYKStroke(double& cyan, double& magenta, double& yellow, double& black) = 0;
    virtual HRESULT SetCMYKFill(double cyan, double magenta, double yellow, double black) = 0;
    virtual HRESULT GetCMYKFill(double& cyan, double& magenta, double& yellow, double& black) = 0;
    /// 0 gray, 1 RGB, 2 CMYK; 11 without a page.
    virtual HRESULT GetStrokingColorSpace(std::int32_t& space) = 0;
    virtual HRESULT GetFillingColorSpace(std::int32_t& space) = 0;

    /// Becomes the current ExtGState, which can be changed until a page selects it.
    virtual HRESULT NewExtGraphicsState() = 0;
    virtual HRESULT ExtGraphicsStateSetAlphaStroke(double alpha) = 0;
    virtual HRESULT ExtGraphicsStateSetAlphaFill(double alpha) = 0;
    /// From 0 on: Normal, Multiply, Screen, Overlay, Darken, Lighten, ColorDodge, ColorBurn, HardLight, SoftLight,
    /// Difference, Exclusion.
    virtual HRESULT ExtGraphicsStateSetBlendMode(std::int32_t mode) = 0;
    virtual HRESULT ExtGraphicsStateSetStrokeAdjustment(bool adjust) = 0;
    /// Selects the current ExtGState.
    virtual HRESULT SetExtGraphicsState() = 0;
    /// Selects `<ExtGState><AlphaStroke value="1"/><AlphaFill/><BlendMode/><StrokeAdjustment/></ExtGState>`. A missing
    /// value, an alpha or adjustment of -1 and the mode 12 are left as they are.
    virtual HRESULT SetExtGraphicsState2(const std::string& xml) = 0;

    // Paths

    virtual HRESULT MoveTo(double x, double y) = 0;
    /// 0, 0 outside a path.
    virtual HRESULT GetCurrentPosition(double& x, double& y) = 0;
    virtual HRESULT LineTo(double x, double y) = 0;
    virtual HRESULT CurveTo(double x1, double y1, double x2, double y2, double x3, double y3) = 0;
    /// The current point is the first control point.
    virtual HRESULT CurveTo2(double x2, double y2, double x3, double y3) = 0;
    /// The end is the second control point.
    virtual HRESULT CurveTo3(double x1, double y1, double x3, double y3) = 0;
    virtual HRESULT ClosePath() = 0;
    virtual HRESULT AppendRectangle(double x, double y, double width, double height) = 0;
    virtual HRESULT AppendCircle(double x, double y, double radius) = 0;
    virtual HRESULT AppendEllipse(double x, double y, double radiusX, double radiusY) = 0;
    /// Angles go clockwise from the top; `to` lies less than 360 beyond `from`.
    virtual HRESULT AppendArc(double x, double y, double radius, double from, double to) = 0;
    /// Angles go counter-clockwise from the right. A line leads to the arc from the current point, if there is one.
    virtual HRESULT AppendEllipseArc(double x, double y, double radiusX, double radiusY, double from, double to,
                                     bool clockwise) = 0;

    virtual HRESULT Stroke() = 0;
    virtual HRESULT ClosePathStroke() = 0;
    virtual HRESULT Fill() = 0;
    virtual HRESULT EoFill() = 0;
    virtual HRESULT FillStroke() = 0;
    virtual HRESULT EoFillStroke() = 0;
    virtual HRESULT ClosePathFillStroke() = 0;
    virtual HRESULT ClosePathEoFillStroke() = 0;
    virtual HRESULT EndPath() = 0;
    virtual HRESULT Clip() = 0;
    virtual HRESULT EoClip() = 0;

    // Fonts and encoders

    /// These three answer the name for SetCurrentFont(). The program may be empty; ".pfb_t1c" is a CFF font,
    /// ".pfb_t1cot" an OpenType font.
    virtual HRESULT LoadT1FFromFile(const std::filesystem::path& afmFile, const std::filesystem::path& programFile,
                                    std::string& fontName) = 0;
    /// The encoding is chosen with SetCurrentFont(); the one named here has no effect.
    virtual HRESULT LoadTTFFromFile(const std::filesystem::path& file, bool embed, const std::string& encoding,
                                    std::string& fontName) = 0;
    virtual HRESULT LoadTTCFromFile(const std::filesystem::path& file, std::int32_t faceIndex, bool embed,
                                    std::string& fontName) = 0;
    /// A loaded font, one of the 14 standard fonts, or one that the viewer must have. `encoding` names an encoder, or
    /// is a text for whose characters one is made; only such a TrueType font is embedded as a subset. Empty names are
    /// none.
    virtual HRESULT SetCurrentFont(const std::string& fontName, const std::string& encoding, bool encodingIsText,
                                   const std::string& toUnicodeName) = 0;
    virtual HRESULT GetCurrentFont(std::string& fontName, std::string& encoderName) = 0;
    /// Selects the current font on the page, in a size of at most 300.
    virtual HRESULT SetFontAndSizeToGState(double size) = 0;
    /// Empty while the page has none.
    virtual HRESULT GetCurrentFontFromGState(std::string& fontName, std::string& encoderName) = 0;
    virtual HRESULT GetCurrentFontSizeFromGState(double& size) = 0;

    /// The measures of the current font are thousandths of its size.
    virtual HRESULT GetFontUnicodeWidth(std::int32_t character, std::int32_t& width) = 0;
    virtual HRESULT GetFontBBox(double& left, double& bottom, double& right, double& top) = 0;
    virtual HRESULT GetFontAscent(std::int32_t& ascent) = 0;
    virtual HRESULT GetFontDescent(std::int32_t& descent) = 0;
    virtual HRESULT GetFontXHeight(std::int32_t& height) = 0;
    virtual HRESULT GetFontCapHeight(std::int32_t& height) = 0;

    /// The encoder that the following calls ask: "WinAnsiEncoding", "ISO8859-2", "CP1251" and their like.
    virtual HRESULT SetCurrentEncoder(const std::string& name) = 0;
    /// Empty without one.
    virtual HRESULT GetCurrentEncoder(std::string& name) = 0;
    virtual HRESULT GetEncoderUnicode(std::int32_t code, std::int32_t& character) = 0;
    /// 0, a byte that is a code of its own; 3 without an encoder.
    virtual HRESULT GetEncoderByteType(const std::string& text, std::int32_t index, std::int32_t& type) = 0;
    /// 0 built in, 2 a CMap, 5 made for a text; 4 without an encoder.
    virtual HRESULT GetEncoderType(std::int32_t& type) = 0;
    virtual HRESULT GetEncoderWritingMode(std::int32_t& mode) = 0;

    // Text, which is coded by the encoder of the page's font

    virtual HRESULT BeginText() = 0;
    virtual HRESULT EndText() = 0;
    /// Both spacings go from -30 to 300.
    virtual HRESULT SetCharSpace(double space) = 0;
    virtual HRESULT GetCharSpace(double& space) = 0;
    virtual HRESULT SetWordSpace(double space) = 0;
    virtual HRESULT GetWordSpace(double& space) = 0;
    virtual HRESULT SetHorizontalScaling(double percent) = 0;
    virtual HRESULT GetHorizontalScaling(double& percent) = 0;
    virtual HRESULT SetTextLeading(double leading) = 0;
    virtual HRESULT GetTextLeading(double& leading) = 0;
    virtual HRESULT SetTextRenderingMode(std::int32_t mode) = 0;
    virtual HRESULT GetTextRenderingMode(std::int32_t& mode) = 0;
    virtual HRESULT SetTextRise(double rise) = 0;
    virtual HRESULT GetTextRise(double& rise) = 0;

    /// From the start of the line to that of the next.
    virtual HRESULT MoveTextPos(double x, double y) = 0;
    /// The same, and the leading becomes -y.
    virtual HRESULT MoveTextPos2(double x, double y) = 0;
    virtual HRESULT MoveToNextLine() = 0;
    /// 0, 0 outside a text object.
    virtual HRESULT GetCurrentTextPosition(double& x, double& y) = 0;
    virtual HRESULT SetTextMatrix(double a, double b, double c, double d, double x, double y) = 0;
    virtual HRESULT GetTextMatrix(double& a, double& b, double& c, double& d, double& x, double& y) = 0;

    virtual HRESULT ShowText(const std::string& text) = 0;
    virtual HRESULT ShowTextNextLine(const std::string& text) = 0;
    virtual HRESULT ShowTextNextLineEx(double wordSpace, double charSpace, const std::string& text) = 0;
    /// Begins a line at a place. The text is coded by the current font, without which nothing happens; in a simple
    /// font, when all its characters are below 256, they are taken for the codes themselves.
    virtual HRESULT TextOutW(double x, double y, const std::string& text) = 0;
    /// Breaks the text at blanks: alignment 0 left, 1 right, 2 centred, 3 justified. `length` tells how many of its
    /// bytes were shown; when that is not all, the answer is 0x80040676.
    virtual HRESULT TextRect(double left, double top, double right, double bottom, const std::string& text,
                             std::int32_t alignment, std::size_t& length) = 0;
    /// Widths ignore the horizontal scaling.
    virtual HRESULT GetTextWidth(const std::string& text, double& width) = 0;
    /// How many bytes of the text fit into `width`, and how wide they are.
    virtual HRESULT MeasureText(const std::string& text, double width, bool wordWrap, double& realWidth,
                                std::size_t& length) = 0;

    // Images: what is loaded becomes the current one. Colour spaces are 0 gray, 1 RGB, 2 CMYK.

    /// These two embed the file as it is; only a JPEG that viewers couldn't show is decoded.
    virtual HRESULT LoadJpegFromFile(const std::filesystem::path& file) = 0;
    virtual HRESULT LoadJpxFromFile(const std::filesystem::path& file, std::int32_t softMaskInData) = 0;
    /// The file has nothing but the samples, a byte each.
    virtual HRESULT LoadImageFromFile(const std::filesystem::path& file, std::int32_t width, std::int32_t height,
                                      std::int32_t colorSpace) = 0;
    /// Gray or RGB, of 1, 2, 4 or 8 bits; rows from the top, padded to bytes.
    virtual HRESULT LoadImageFromArray(std::span<const std::uint8_t> samples, std::int32_t width, std::int32_t height,
                                       std::int32_t colorSpace, std::int32_t bitsPerComponent) = 0;
    /// Takes an IKwUncompressedVideoFrame, and stores it in the smallest form that loses nothing. A frame or a JPEG
    /// file that was loaded before gives the image of that time.
    virtual HRESULT LoadImageFromInterface(const Ref<IUnknown>& frame, bool withAlpha) = 0;
    /// Draws it into the square from 0, 0 to 1, 1.
    virtual HRESULT ExecuteXObject() = 0;
    virtual HRESULT DrawCurrentImage(double x, double y, double width, double height) = 0;
    virtual HRESULT GetImageBitsPerComponent(std::int32_t& bits) = 0;
    /// 0x80040620 for an image with a palette.
    virtual HRESULT GetImageColorSpace(std::int32_t& colorSpace) = 0;
    virtual HRESULT GetImageHeight(std::int32_t& height) = 0;
    virtual HRESULT GetImageWidth(std::int32_t& width) = 0;
    /// Hides the pixels of an RGB image that lie in all three ranges.
    virtual HRESULT SetImageColorMask(std::int32_t redMin, std::int32_t redMax, std::int32_t greenMin,
                                      std::int32_t greenMax, std::int32_t blueMin, std::int32_t blueMax) = 0;
    /// Hides it where that image of one bit has a 1.
    virtual HRESULT SetImageMaskImage(std::int32_t maskIndex) = 0;
    virtual HRESULT SetCurrentImage(std::int32_t index) = 0;
    virtual HRESULT GetCurrentImageIndex(std::int32_t& index) = 0;

    // Destinations, annotations and the outline

    /// On the current page; it becomes the current destination.
    virtual HRESULT CreateNewDestination() = 0;
    /// A zoom outside 0.08 to 32 leaves the viewer's as it is.
    virtual HRESULT DestSetXYZ(double left, double top, double zoom) = 0;
    virtual HRESULT DestSetFit() = 0;
    virtual HRESULT DestSetFitH(double top) = 0;
    virtual HRESULT DestSetFitV(double left) = 0;
    virtual HRESULT DestSetFitR(double left, double bottom, double right, double top) = 0;
    virtual HRESULT DestSetFitB() = 0;
    virtual HRESULT DestSetFitBH(double top) = 0;
    virtual HRESULT DestSetFitBV(double left) = 0;
    virtual HRESULT SetCurrentDest(std::int32_t index) = 0;
    virtual HRESULT GetCurrentDestIndex(std::int32_t& index) = 0;

    /// On the current page; each becomes the current annotation. An encoder that is named must exist, and has no
    /// effect.
    virtual HRESULT CreateTextAnnot(double left, double bottom, double right, double top, const std::string& text,
                                    const std::string& encoder) = 0;
    /// To the current destination.
    virtual HRESULT CreateLinkAnnot(double left, double bottom, double right, double top) = 0;
    virtual HRESULT CreateUriLinkAnnot(double left, double bottom, double right, double top,
                                       const std::string& url) = 0;
    /// Styles from 0 on: solid, dashed, beveled, inset, underline. A border's dashes have no phase.
    virtual HRESULT ArbAnnotationSetBorderStyle(std::int32_t style, double width, std::int32_t dashOn,
                                                std::int32_t dashOff, std::int32_t dashPhase) = 0;
    virtual HRESULT LinkAnnotationSetBorderStyle(double width, std::int32_t dashOn, std::int32_t dashOff) = 0;
    /// 0 none, 2 outline, 3 push; any other inverts.
    virtual HRESULT LinkAnnotationSetHighlightMode(std::int32_t mode) = 0;
    /// From 0 on: Comment, Key, Note, Help, NewParagraph, Paragraph, Insert.
    virtual HRESULT TextAnnotationSetIcon(std::int32_t icon) = 0;
    virtual HRESULT TextAnnotationSetOpened(bool opened) = 0;
    virtual HRESULT SetCurrentAnnot(std::int32_t index) = 0;
    virtual HRESULT GetCurrentAnnotIndex(std::int32_t& index) = 0;
    /// `<linker><link><source page x y width height/><target page y/></link></linker>`, or a target with "url". Places
    /// count down from a page's top. Pages may come later; a link whose page never comes is dropped.
    virtual HRESULT MakeAnnotationFromXml(const std::string& xml) = 0;

    /// Below the item `parentIndex`, or at the top level when there is no such item; it becomes the current item.
    virtual HRESULT CreateNewOutline(std::int32_t parentIndex, const std::string& title,
                                     const std::string& encoder) = 0;
    virtual HRESULT OutlineSetCurrentDestination() = 0;
    virtual HRESULT SetOutlineOpened(bool opened) = 0;
    virtual HRESULT SetCurrentOutline(std::int32_t index) = 0;
    virtual HRESULT GetCurrentOutlineIndex(std::int32_t& index) = 0;
    /// `<PDF-Chapters><Chapter name page>…</Chapter></PDF-Chapters>`, or the root "Outline", to a depth of 100. A
    /// chapter whose page never comes leads nowhere.
    virtual HRESULT MakeOutlineFromXml(const std::string& xml) = 0;
};

}  // namespace folioport
