#include <cmath>

#include "components/rtf/rtfwriter/elements/RenderToRtf.h"
#include "components/rtf/words/fields.h"

namespace folioport::rtf {
namespace {

// The scale is part of all lengths, since the file takes only whole percents.
Number scaled(Number length, double percent) {
    return length.has_value() ? Number(std::llround(static_cast<double>(*length) * percent / 100)) : length;
}

void append(RtfOutput& output, const RtfPicture& picture, const EmbeddedFiles::Picture& embedded, Crop crop,
            const RtfShape* frame = nullptr) {
    RtfPicture form;
    form.Width = picture.Width;
    form.Height = picture.Height;
    form.GoalWidth = scaled(picture.GoalWidth, picture.HorizontalScale);
    form.GoalHeight = scaled(picture.GoalHeight, picture.VerticalScale);
    if (crop == Crop::Written) {
        form.CropLeft = scaled(picture.CropLeft, picture.HorizontalScale);
        form.CropTop = scaled(picture.CropTop, picture.VerticalScale);
        form.CropRight = scaled(picture.CropRight, picture.HorizontalScale);
        form.CropBottom = scaled(picture.CropBottom, picture.VerticalScale);
    }
    // Metafiles measure in hundredths of a millimetre.
    if (embedded.word != "pngblip" && embedded.word != "jpegblip") {
        constexpr std::int64_t twipsPerInch = 1440;
        constexpr std::int64_t unitsPerInch = 2540;
        if (form.GoalWidth.has_value()) form.Width = *form.GoalWidth * unitsPerInch / twipsPerInch;
        if (form.GoalHeight.has_value()) form.Height = *form.GoalHeight * unitsPerInch / twipsPerInch;
    }
    std::string& rtf = output.text;
    rtf += "{\\pict";
    if (frame) appendFrameProperties(output, *frame);
    rtf += "\\picscalex100\\picscaley100";
    appendWords(rtf, form);
    appendWord(rtf, embedded.word);
    rtf += ' ';
    output.addFile(embedded.file, embedded.start);
    rtf += '}';
}

}  // namespace

bool appendPicture(RtfOutput& output, const RtfPicture& picture, Crop crop, const RtfShape* frame) {
    const auto embedded = output.files.find(picture);
    if (embedded) append(output, picture, *embedded, crop, frame);
    return embedded.has_value();
}

bool appendMetafile(RtfOutput& output, const RtfPicture& picture) {
    const auto embedded = output.files.findMetafile(picture);
    if (embedded) append(output, picture, *embedded, Crop::Written);
    return embedded.has_value();
}

void RenderToRtf(RtfOutput& output, const RtfPicture& picture, const RtfShape& frame) {
    std::string& rtf = output.text;
    if (picture.Type == RtfPicture::Wmf || picture.Type == RtfPicture::PlaceableWmf) {
        appendPicture(output, picture, Crop::Written, &frame);
        return;
    }
    if (!output.files.find(picture)) return;
    rtf += "{\\*\\shppict";
    appendPicture(output, picture, Crop::Written, &frame);
    rtf += '}';
    if (!output.files.findMetafile(picture)) return;
    rtf += "{\\nonshppict";
    appendMetafile(output, picture);
    rtf += '}';
}

}  // namespace folioport::rtf
