/*
 * Collects a page's content as operators, moves it out of memory piece by piece and writes the
 * page's dictionary with its streams. seal() stores what content_ holds but leaves progress_
 * alone, so an open path, text object or "q" carries on in the next piece. write() lists the
 * sealed streams first and the rest of content_ last, which keeps the operators in the order of
 * the calls.
 */
#include "components/pdfwriter/page/CPdfPage.h"

#include <algorithm>
#include <cmath>

#include "components/pdfwriter/file/FileWriter.h"

namespace folioport::pdfwriter {

namespace {

constexpr double a4Width = 595.276, a4Height = 841.89;

}  // namespace

CPdfPage::CPdfPage(CPdfXref& objects)
    : objects_(objects),
      reference_(objects.reserve()),
      compression_(objects.compressionOf(StreamKind::content)),
      width_(a4Width),
      height_(a4Height) {}

void CPdfPage::resize(double width, double height) {
    require(isWritable(width) && isWritable(height), CPdfError::invalidPageSize);
    width_ = std::max(width, smallestSide);
    height_ = std::max(height, smallestSide);
    if (userUnit() > 1) objects_.requireVersion(Version::pdf16);
}

// resize() keeps both sides at 1 or more, so this is at least 1. A page of 20,000 by 10,000 points
// gets 2, and its MediaBox becomes 10,000 by 5,000.
double CPdfPage::userUnit() const { return std::ceil(std::max(width_, height_) / largestSide); }

ContentStream& CPdfPage::directContent() {
    if (progress_.mode != GraphicsMode::page) content_.write(endOfObject());
    progress_.mode = GraphicsMode::page;
    return content_;
}

void CPdfPage::seal() {
    if (content_.text().empty()) return;
    sealed_.push_back(objects_.store(content_.text(), compression_));
    // Swapping with an empty string gives up the buffer too, which clear() may keep.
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
    // Operators count in points, so with a unit of 2 a scaling by 0.5 has to come before all of
    // them, the sealed ones included.
    if (const double scale = 1 / userUnit(); scale < 1) {
        ContentStream scaling;
        scaling.matrix(Matrix::scaling(scale, scale)).write("cm");
        streams.push_back(file.addStream({}, scaling.text(), Compression::none));
    }
    for (const StoredData& data : sealed_) streams.push_back(file.addStream({}, data));
    // The closings go into a copy; content_ itself stays open for further calls.
    ContentStream rest = content_;
    if (progress_.mode != GraphicsMode::page) rest.write(endOfObject());
    // The first state is the page's own and has no "q": three states need two "Q".
    for (std::size_t depth = progress_.states.size(); depth > 1; --depth) rest.write("Q");
    if (!rest.text().empty() || streams.empty()) streams.push_back(file.addStream({}, rest.text(), compression_));
    return streams;
}

std::string_view CPdfPage::endOfObject() const { return progress_.mode == GraphicsMode::text ? "ET" : "n"; }

}  // namespace folioport::pdfwriter
