#pragma once

#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "components/pdfwriter/file/CPdfXref.h"
#include "components/pdfwriter/page/CPdfGState.h"
#include "components/pdfwriter/page/ContentStream.h"
#include "components/pdfwriter/page/PageResources.h"

namespace folioport::graphics {
class Path;
}

namespace folioport::pdfwriter {

class CPdfExtGState;
struct TextFit;

/// What the content is in the middle of, which decides on the operators that may follow.
enum class GraphicsMode : std::int32_t { page = 1, path = 2, text = 4, clip = 8 };

/// Any other number is `left`.
enum class TextAlignment : std::int32_t { left, right, centre, justify };

/// One page of a document, A4 at first. Its operators check their arguments and the graphics mode, and keep track of
/// the state; one that is refused throws and leaves the page as it was. Lengths are points.
class CPdfPage {
public:
    static constexpr double smallestSide = 1;
    static constexpr double largestSide = 14'400;

    explicit CPdfPage(CPdfXref& objects);
    CPdfPage(const CPdfPage&) = delete;
    CPdfPage& operator=(const CPdfPage&) = delete;

    Reference reference() const { return reference_; }

    // The sheet

    double GetWidth() const { return width_; }
    double GetHeight() const { return height_; }
    void SetPageWidth(double width);
    void SetPageHeight(double height);
    void SetSize(std::int32_t size, std::int32_t direction);
    /// Any size: a side below the smallest is widened, and one above the largest gives the page a larger unit.
    void resize(double width, double height);
    /// How many points one unit of the page's dictionary is. Operators count in points all the same; the matrix of a
    /// pattern doesn't.
    double userUnit() const;
    void SetRotate(std::int32_t angle);
    void SetSlideShow(std::int32_t kind, double displayTime, double transitionTime);

    // Writing without checks

    /// Ends an open path or text object and gives the content for any operators. They must stand between "q" and "Q",
    /// and be complete before a checked operator, seal() or a save; state() tells what they inherit.
    ContentStream& directContent();
    PageResources& resources() { return resources_; }

    // The graphics state

    const CPdfGState& state() const { return states_.back(); }
    std::int32_t GetGStateDepth() const { return states_.size(); }
    GraphicsMode GetGMode() const { return mode_; }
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
    Point GetCurrentPosition() const { return mode_ == GraphicsMode::path ? position_ : Point{}; }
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
    Point GetCurrentTextPosition() const { return mode_ == GraphicsMode::text ? position_ : Point{}; }
    const Matrix& GetTextMatrix() const { return textMatrix_; }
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

    // Saving

    /// Moves the content so far out of memory; what is written later becomes a further stream.
    void seal();
    /// Closes what is open in the file alone, so that the page can go on afterwards.
    void write(FileWriter& file, Reference parent, CPdfArray annotations) const;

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

    /// The operator that ends the open path or text object.
    std::string_view endOfObject() const;
    CPdfArray writeContents(FileWriter& file) const;

    CPdfXref& objects_;
    Reference reference_;
    Compression compression_;
    double width_;
    double height_;
    CPdfDict extras_;  // rotation and transition
    PageResources resources_;
    std::vector<StoredData> sealed_;
    ContentStream content_;

    GraphicsMode mode_ = GraphicsMode::page;
    std::vector<CPdfGState> states_{1};
    Point position_;  // in a path, or in a text object
    Point subpathStart_;
    Matrix textMatrix_;  // of the line's start
};

template <class Value>
void CPdfPage::setState(Value CPdfGState::*member, Value value, bool inRange, std::string_view operatorName) {
    requireMode({GraphicsMode::page, GraphicsMode::text});
    require(inRange, CPdfError::outOfRange);
    content_.write({static_cast<double>(value)}, operatorName);
    states_.back().*member = value;
}

}  // namespace folioport::pdfwriter
