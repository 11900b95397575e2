/*
 * Runs a form and decides whether the device may keep its drawing. The form and the state it
 * depends on are written into a name. The first run under a name only records whether the drawing
 * can be kept, the second has the device keep it, and later ones are answered by the device
 * without interpreting the form. Forms without a name are simply run.
 */
#include "components/pdfreader/content/forms/SharedForms.h"

#include <atomic>

#include "components/pdfreader/content/GrInterpreter.h"
#include "components/pdfreader/objects/PdfDict.h"

namespace folioport::pdfreader {
namespace {

constexpr std::int64_t leastBytes = 500;  // as they are stored; naming a smaller form saves nothing
constexpr std::size_t mostClipPoints = 200;
constexpr std::size_t mostNames = 4000;

/// Puts values one behind the other.
class NameWriter {
public:
    template <class... Values>
    NameWriter& add(const Values&... values) {
        // Padding bytes could make equal values give different names, so only types without them,
        // or floating-point numbers, are taken. A call can't mix the two kinds, hence the chains
        // of calls below.
        static_assert((std::has_unique_object_representations_v<Values> && ...) ||
                      (std::is_floating_point_v<Values> && ...));
        (name_.append(reinterpret_cast<const char*>(&values), sizeof values), ...);
        return *this;
    }
    NameWriter& add(const Matrix& m) { return add(m.a, m.b, m.c, m.d, m.e, m.f); }
    NameWriter& add(const Box& box) { return add(box.x, box.y, box.width, box.height); }
    NameWriter& add(const GrPaint& paint) {
        // The gradient isn't written, since `nameOf` gives no name while there is one.
        return add(paint.space, paint.pattern).add(paint.color).add(paint.opacity).add(paint.patternToDevice);
    }
    NameWriter& add(const GrLineState& line) {
        add(line.width, line.miterLimit).add(line.cap, line.join);
        if (!line.dash) return *this;
        for (const double length : line.dash->lengths) add(length);
        return add(line.dash->phase);
    }
    NameWriter& add(const GrTextState& text) {
        return add(text.font, text.renderMode)
            .add(text.fontSize, text.charSpacing, text.wordSpacing, text.horizScaling, text.leading, text.rise);
    }
    void add(const graphics::Clip& clip) {
        add(clip.rule);
        for (const auto step : clip.path.steps()) add(step);
        for (const Point point : clip.path.points()) add(point.x, point.y);
    }

    std::string take() { return std::move(name_); }

private:
    std::string name_;
};

}  // namespace

void SharedForms::run(GrInterpreter& interpreter, const PdfObject& form) {
    if (known_.size() >= mostNames) {
        known_.clear();
        // Clearing releases the forms, whose addresses may then be used for other objects. A new
        // number keeps the device from finding old drawings under new names.
        number_ = nextNumber();
    }
    const std::optional<std::string> name = nameOf(interpreter, form);
    if (!name) return interpreter.runForm(form);
    const auto known = known_.find(*name);
    if (known == known_.end()) {
        // A copy, so that the counts from before the run remain for the comparison.
        const GrInterpreter::Doings before = interpreter.doings();
        interpreter.runForm(form);
        const GrInterpreter::Doings& after = interpreter.doings();
        // It can be kept if the run painted something, nothing of it as pixels, and nothing ran
        // with foreign resources.
        known_[*name] = {form, after.plainPaintings > before.plainPaintings &&
                                   after.pixelPaintings == before.pixelPaintings &&
                                   after.runsWithForeignResources == before.runsWithForeignResources};
        return;
    }
    if (!known->second.canBeKept) return interpreter.runForm(form);

    OutputDev& device = interpreter.device();
    // Both stay false if the function isn't called; the form is then run as usual and no end is
    // sent to the device.
    bool isDrawn = false, isKept = false;
    interpreter.paint(false, [&] {
        isDrawn = device.drawKept(*name);
        isKept = !isDrawn && device.beginKept(*name);
    });
    if (!isDrawn) interpreter.runForm(form);
    if (isKept) device.endKept();
}

std::optional<std::string> SharedForms::nameOf(GrInterpreter& interpreter, const PdfObject& form) const {
    const GrState& state = interpreter.state();
    if (!interpreter.looksForSnapshots() || !interpreter.device().keepsDrawings()) return std::nullopt;
    if (state.blends() || state.fill.gradient || state.stroke.gradient || state.text.isShape || state.text.actualText ||
        form.dictGet("Length").asInt64() < leastBytes)
        return std::nullopt;

    NameWriter name;
    name.add(number_, form.identity()).add(state.pageSize.x, state.pageSize.y).add(state.ctm);
    name.add(state.fill).add(state.stroke).add(state.colorsFixed).add(state.line).add(state.clip.bounds);
    const PdfObject& resources = form.dictGet("Resources");
    // Text settings can matter only if the form has fonts or inner forms. Leaving them out
    // otherwise lets it be found again after unrelated text.
    if (resources.dictGet("Font").isDict() || resources.dictGet("XObject").isDict()) name.add(state.text);
    std::size_t points = 0;
    for (const graphics::Clip* clip = state.clip.paths.get(); clip; clip = clip->parent.get()) {
        // The limit holds for the whole chain: paths of 150 and 60 points make 210, which is too
        // much.
        if ((points += clip->path.points().size()) > mostClipPoints) return std::nullopt;
        name.add(*clip);
    }
    return name.take();
}

std::uint64_t SharedForms::nextNumber() {
    // Shared by all instances and atomic, so no two of them use the same number, even on different
    // threads.
    static std::atomic<std::uint64_t> last = 0;
    return ++last;
}

}  // namespace folioport::pdfreader
