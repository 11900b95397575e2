#include "components/image/loading/PicturePivot.h"

#include <algorithm>
#include <cmath>

#include "document/model/drawings/RtfShape.h"
#include "graphics/drawing/geometry.h"
#include "platform/files/BufferedFileWriter.h"

namespace folioport::image {

using namespace document;

namespace {

RtfSectionProperty sectionWithoutMargins(const PageSize& size) {
    constexpr double longestSide = 558;  // of a DOCX page, in millimetres
    constexpr double twipsPerMillimetre = 1440 / graphics::millimetresPerInch;
    const double scale = std::min(1.0, longestSide / std::max(size.width, size.height)) * twipsPerMillimetre;
    RtfSectionProperty section;
    section.Break = RtfSectionProperty::NextPage;
    section.PageWidth = std::max(1L, std::lround(size.width * scale));
    section.PageHeight = std::max(1L, std::lround(size.height * scale));
    if (size.width > size.height) section.Landscape = 1;
    section.MarginLeft = section.MarginRight = section.MarginTop = section.MarginBottom = section.Gutter = 0;
    section.HeaderDistance = section.FooterDistance = 0;
    return section;
}

std::unique_ptr<RtfShape> frameOverPage(RtfPicture picture, const RtfSectionProperty& section) {
    auto shape = std::make_unique<RtfShape>();
    shape->ShapeType = RtfShape::PictureFrame;
    shape->HorizontalAnchor = RtfShape::PageX;
    shape->VerticalAnchor = RtfShape::PageY;
    shape->Left = shape->Top = 0;
    shape->Right = picture.GoalWidth = section.PageWidth;
    shape->Bottom = picture.GoalHeight = section.PageHeight;
    shape->Wrap = RtfShape::NoWrap;
    shape->BelowText = 1;  // what is typed on the page can be seen
    shape->Picture = std::make_unique<RtfPicture>(std::move(picture));
    return shape;
}

}  // namespace

PicturePivot::PicturePivot(const std::filesystem::path& folder)
    : scratch_(TemporaryFolder::beside(folder)), writer_(document_, folder) {}

void PicturePivot::add(const PageSize& size, const Picture& file) {
    RtfSectionProperty section = sectionWithoutMargins(size);
    RtfParagraph paragraph;
    paragraph.AddItem(frameOverPage(store(file), section));
    writer_.item(std::move(paragraph));
    writer_.endSection(std::move(section));
}

RtfPicture PicturePivot::store(const Picture& file) {
    RtfPicture picture;
    picture.Type = RtfPicture::GetPictureType(std::string_view(file.bytes));
    picture.Width = file.width;
    picture.Height = file.height;
    picture.File = DataFile(scratch_.path() / std::to_string(++count_), true);
    writeFile(picture.File.path(), file.bytes);
    return picture;
}

}  // namespace folioport::image
