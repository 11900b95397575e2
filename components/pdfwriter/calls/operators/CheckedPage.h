#pragma once

#include <cstdint>
#include <initializer_list>
#include <span>
#include <string_view>

#include "components/pdfwriter/page/CPdfPage.h"

namespace folioport::graphics {
class Path;
}

namespace folioport::pdfwriter {

class CPdfExtGState;
struct TextFit;

/// Any other number is `left`.
enum class TextAlignment : std::int32_t { left, right, centre, justify };

/// A page as IPDFWriter changes it. Its operators check their arguments and the graphics mode, and keep track of the
/// state; one that is refused throws and leaves the page as it was. Lengths are points.
class CheckedPage {
public:
    explicit CheckedPage(CPdfPage& page) : page_(page), content_(page.content_), progress_(page.progress_) {}

    // The sheet

    void SetPageWidth(double width);
    void SetPageHeight(double height);
    void SetSize(std::int32_t size, std::int32_t direction);
    void SetRotate(std::int32_t angle);
    void SetSlideShow(std::int32_t kind, double displayTime, double transitionTime);

    // The graphics state

    const CPdfGState& state() const { return page_.state(); }
    std::int32_t GetGStateDepth() const { return progress_.states.size(); }
    GraphicsMode GetGMode() const { return progress_.mode; }
    /// Throws invalidGraphicsMode.
    void requireMode(std::initializer_list<GraphicsMode> allowed) const;
    void GSave();
    void GRestore();
    void Concat(const Matrix& matrix);
    void SetLineWidth(double width);
    void SetLineCap(std::int32_t cap);
    void SetLineJoin(std::int32_t join);
    void SetMiterLimit(double limit);
    void SetDash(std::span<const double> pattern, double phase);
    void SetFlat(double flatness);
    void SetExtGraphicsState(CPdfExtGState& extGState);
    void SetGrayStroke(double gray);
    void SetGrayFill(double gray);
    void SetRGBStroke(double red, double green, double blue);
    void SetRGBFill(double red, double green, double blue);
    void SetCMYKStroke(double cyan, double magenta, double yellow, double black);
    void SetCMYKFill(double cyan, double magenta, double yellow, double black);

    // Images

    void ExecuteXObject(Reference image);
    void DrawImageAt(Reference image, double x, double y, double width, double height);

    // Paths

    /// The origin outside a path.
    Point GetCurrentPosition() const { return progress_.mode == GraphicsMode::path ? progress_.position : Point{}; }
    void MoveTo(Point point);
    void LineTo(Point point);
    void CurveTo(Point first, Point second, Point end);
    void CurveTo2(Point second, Point end);
    void CurveTo3(Point first, Point end);
    void ClosePath();
    void AppendRectangle(Point corner, double width, double height);
    void AppendCircle(Point centre, double radius) { AppendEllipse(centre, radius, radius); }
    void AppendEllipse(Point centre, double radiusX, double radiusY);
    /// Degrees, clockwise from the top.
    void AppendArc(Point centre, double radius, double from, double to);
    /// Degrees, counter-clockwise from the right. A line leads to the arc from the current point, if there is one.
    void AppendEllipseArc(Point centre, double radiusX, double radiusY, double from, double to, bool clockwise);

    void Stroke() { paint("S"); }
    void ClosePathStroke() { paint("s"); }
    void Fill() { paint("f"); }
    void EoFill() { paint("f*"); }
    void FillStroke() { paint("B"); }
    void EoFillStroke() { paint("B*"); }
    void ClosePathFillStroke() { paint("b"); }
    void ClosePathEoFillStroke() { paint("b*"); }
    void EndPath() { paint("n"); }
    void Clip() { clip("W"); }
    void EoClip() { clip("W*"); }

    // Text, in the codes of the state's font

    void BeginText();
    void EndText();
    void SetCharSpace(double space);
    void SetWordSpace(double space);
    void SetHorizontalScaling(double percent);
    void SetTextLeading(double leading);
    void SetTextRenderingMode(std::int32_t mode);
    void SetTextRise(double rise);
    void SetFontAndSizeToGState(CPdfFont& font, double size);

    /// The origin outside a text object.
    Point GetCurrentTextPosition() const { return progress_.mode == GraphicsMode::text ? progress_.position : Point{}; }
    const Matrix& GetTextMatrix() const { return progress_.textMatrix; }
    void SetTextMatrix(const Matrix& matrix);
    void MoveTextPos(Point offset);
    void MoveTextPos2(Point offset);
    void MoveToNextLine();

    void ShowText(std::string_view codes);
    void ShowTextNextLine(std::string_view codes);
    void ShowTextNextLineEx(double wordSpace, double charSpace, std::string_view codes);
    void TextOut(Point start, std::string_view codes);
    /// Answers how many of the codes found room in the box.
    std::size_t TextRect(const PdfBox& box, std::string_view codes, TextAlignment alignment);
    double GetTextWidth(std::string_view codes) const;
    TextFit MeasureText(std::string_view codes, double width, bool wordWrap) const;

private:
    template <class Value>
    void setState(Value CPdfGState::*member, Value value, bool inRange, std::string_view operatorName);
    void setColor(DeviceColor CPdfGState::*member, ColorSpace space, std::initializer_list<double> components,
                  std::string_view operatorName);

    void beginSubpath(Point start);
    void continuePath(std::initializer_list<double> operands, std::string_view operatorName, Point end);
    /// One figure of nothing but curves.
    void appendCurves(const graphics::Path& curves, std::string_view startOperator);
    void paint(std::string_view operatorName);
    void clip(std::string_view operatorName);

    const CPdfFont& font() const;
    void requireShowable(std::string_view codes) const;
    /// The operands of "Td" that begin a line at `place`.
    Point offsetTo(Point place) const;
    void beginLine(Point offset);
    void show(std::string_view codes, std::string_view operatorName);
    /// SetCharSpace() without its limits.
    void spaceCharacters(double space);
    void showAlignedLine(std::string_view codes, TextAlignment alignment, double room);

    CPdfPage& page_;
    ContentStream& content_;
    CPdfPage::Progress& progress_;
};

template <class Value>
void CheckedPage::setState(Value CPdfGState::*member, Value value, bool inRange, std::string_view operatorName) {
    requireMode({GraphicsMode::page, GraphicsMode::text});
    require(inRange, CPdfError::outOfRange);
    content_.write({static_cast<double>(value)}, operatorName);
    progress_.states.back().*member = value;
}

}  // namespace folioport::pdfwriter
