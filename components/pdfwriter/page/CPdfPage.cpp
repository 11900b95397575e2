#include "components/pdfwriter/page/CPdfPage.h"

#include <algorithm>
#include <cmath>

#include "components/pdfwriter/file/FileWriter.h"
#include "components/pdfwriter/file/choice.h"
#include "components/pdfwriter/page/transition.h"

namespace folioport::pdfwriter {

namespace {

struct SheetSize {
    double width;
    double height;
};

constexpr SheetSize a4Sheet{595.276, 841.89};
constexpr SheetSize sheetSizes[] = {
    {612, 792},          // Letter
    {612, 1008},         // Legal
    {841.89, 1190.551},  // A3
    a4Sheet,             // A4
    {419.528, 595.276},  // A5
    {708.661, 1000.63},  // B4
    {498.898, 708.661},  // B5
    {522, 756},          // Executive
    {288, 432},          // 4 × 6 inches
    {288, 576},          // 4 × 8 inches
    {360, 504},          // 5 × 7 inches
    {297, 684},          // Comm10 envelope
};
constexpr std::int32_t portraitSheet = 0;
constexpr std::int32_t landscapeSheet = 1;

double checkedSide(double length) {
    require(within(length, CPdfPage::smallestSide, CPdfPage::largestSide), CPdfError::invalidPageSize);
    return length;
}

}  // namespace

CPdfPage::CPdfPage(CPdfXref& objects)
    : objects_(objects),
      reference_(objects.reserve()),
      compression_(objects.compressionOf(StreamKind::content)),
      width_(a4Sheet.width),
      height_(a4Sheet.height) {}

void CPdfPage::SetPageWidth(double width) { width_ = checkedSide(width); }

void CPdfPage::SetPageHeight(double height) { height_ = checkedSide(height); }

void CPdfPage::SetSize(std::int32_t size, std::int32_t direction) {
    const auto [width, height] = chosenRow(sheetSizes, size, CPdfError::invalidPageSize);
    require(direction == portraitSheet || direction == landscapeSheet, CPdfError::invalidDirection);
    width_ = width;
    height_ = height;
    if (direction == landscapeSheet) std::swap(width_, height_);
}

void CPdfPage::resize(double width, double height) {
    require(isWritable(width) && isWritable(height), CPdfError::invalidPageSize);
    width_ = std::max(width, smallestSide);
    height_ = std::max(height, smallestSide);
    if (userUnit() > 1) objects_.requireVersion(Version::pdf16);
}

double CPdfPage::userUnit() const { return std::ceil(std::max(width_, height_) / largestSide); }

void CPdfPage::SetRotate(std::int32_t angle) {
    require(angle >= 0 && angle % 90 == 0, CPdfError::invalidRotation);
    extras_.Add("Rotate", angle);
}

void CPdfPage::SetSlideShow(std::int32_t kind, double displayTime, double transitionTime) {
    require(displayTime >= 0 && isWritable(displayTime), CPdfError::invalidDisplayTime);
    extras_.Add("Trans", transitionOf(kind, transitionTime));
    extras_.Add("Dur", displayTime);
}

ContentStream& CPdfPage::directContent() {
    if (mode_ != GraphicsMode::page) content_.write(endOfObject());
    mode_ = GraphicsMode::page;
    return content_;
}

void CPdfPage::seal() {
    if (content_.text().empty()) return;
    sealed_.push_back(objects_.store(content_.text(), compression_));
    std::string().swap(content_.text());
}

void CPdfPage::write(FileWriter& file, Reference parent, CPdfArray annotations) const {
    const double unit = userUnit();
    CPdfDict dictionary{
        {"Type", Name{"Page"}}, {"Parent", parent}, {"MediaBox", CPdfArray{0, 0, width_ / unit, height_ / unit}}};
    dictionary.Add("Resources", resources_.dictionary());
    const CPdfArray contents = writeContents(file);
    dictionary.Add("Contents", contents.size() == 1 ? contents.front() : CPdfObject(contents));
    if (unit > 1) dictionary.Add("UserUnit", unit);
    if (!annotations.empty()) dictionary.Add("Annots", std::move(annotations));
    for (const auto& [key, value] : extras_.entries()) dictionary.Add(key, value);
    file.write(reference_, std::move(dictionary));
}

CPdfArray CPdfPage::writeContents(FileWriter& file) const {
    CPdfArray streams;
    if (const double scale = 1 / userUnit(); scale < 1) {
        ContentStream scaling;
        scaling.matrix(Matrix::scaling(scale, scale)).write("cm");
        streams.push_back(file.addStream({}, scaling.text(), Compression::none));
    }
    for (const StoredData& data : sealed_) streams.push_back(file.addStream({}, data));
    ContentStream rest = content_;
    if (mode_ != GraphicsMode::page) rest.write(endOfObject());
    for (std::int32_t depth = GetGStateDepth(); depth > 1; --depth) rest.write("Q");
    if (!rest.text().empty() || streams.empty()) streams.push_back(file.addStream({}, rest.text(), compression_));
    return streams;
}

std::string_view CPdfPage::endOfObject() const { return mode_ == GraphicsMode::text ? "ET" : "n"; }

void CPdfPage::requireMode(std::initializer_list<GraphicsMode> allowed) const {
    require(std::ranges::find(allowed, mode_) != allowed.end(), CPdfError::invalidGraphicsMode);
}

}  // namespace folioport::pdfwriter
