/*
 * Applies a graphics state described in XML, and reads colors back from the current page or, while
 * there is none, from the initial state.
 */
#include "components/pdfwriter/calls/StateCalls.h"

#include "components/pdfwriter/calls/descriptions.h"

namespace folioport::pdfwriter {

namespace {

constexpr std::int32_t noColorSpace = 11;

}  // namespace

HRESULT StateCalls::SetExtGraphicsState2(const std::string& xml) {
    return call([&] {
        CPdfXref& objects = document().objects();
        const std::optional<CPdfExtGState::Values> values = extGStateFromXml(xml);
        // A text that describes no state ends the call without a failure, and the current
        // extGState stays as it was.
        if (!values) return;
        page().requireMode({GraphicsMode::page, GraphicsMode::text});  // before the state is added to the file
        open().extGState.emplace(CPdfExtGState(objects, *values));
        page().SetExtGraphicsState(extGState());
    });
}

HRESULT StateCalls::readColor(DeviceColor CPdfGState::*color, ColorSpace space,
                              std::initializer_list<double*> components) {
    return call([&] {
        // The values are complete before the first one is written, so a failure here leaves the
        // caller's variables untouched. There must be no more pointers than components.
        const DeviceColor::Components values = (graphicsState().*color).in(space);
        auto value = values.begin();
        for (double* component : components) *component = *value++;
    });
}

// graphicsState() gives initial colors when there is no page, so this check is what lets the
// caller notice the difference.
std::int32_t StateCalls::spaceOf(const DeviceColor& color) {
    return hasPage() ? static_cast<std::int32_t>(color.space) : noColorSpace;
}

}  // namespace folioport::pdfwriter
