#pragma once

#include <cstdint>
#include <optional>

#include "components/pdfwriter/file/CPdfXref.h"

namespace folioport::pdfwriter {

/// Opacities, blend mode and stroke adjustment, as a page selects them with "gs". It can't be changed once it is used.
class CPdfExtGState {
public:
    /// Its entries; those without a value are left out.
    struct Values {
        std::optional<double> alphaStroke;
        std::optional<double> alphaFill;
        std::optional<std::int32_t> blendMode;
        std::optional<bool> strokeAdjustment;
    };

    explicit CPdfExtGState(CPdfXref& objects);
    /// Equal values give the same object, which is therefore used from the start.
    CPdfExtGState(CPdfXref& objects, const Values& values);

    void SetAlphaStroke(double alpha) { change(&Values::alphaStroke, alpha); }
    void SetAlphaFill(double alpha) { change(&Values::alphaFill, alpha); }
    void SetBlendMode(std::int32_t mode) { change(&Values::blendMode, mode); }
    void SetStrokeAdjustment(bool adjust) { change(&Values::strokeAdjustment, adjust); }

    /// Its object, for the resources of a page.
    Reference use() {
        used_ = true;
        return reference_;
    }

private:
    template <class Value>
    void change(std::optional<Value> Values::*member, Value value) {
        Values changed = values_;
        changed.*member = value;
        replace(changed);
    }
    void replace(const Values& values);

    CPdfXref& objects_;
    Values values_;
    Reference reference_;
    bool used_;
};

}  // namespace folioport::pdfwriter
