#pragma once

#include <string_view>

#include "components/pdfreader/objects/PdfObject.h"

namespace folioport::pdfreader {

/// One level of named resources. A name that it lacks is asked of the enclosing level; null when none has it.
class GrResources {
public:
    /// Both must outlive it.
    explicit GrResources(const PdfObject& dictionary, const GrResources* parent = nullptr)
        : dictionary_(dictionary), parent_(parent) {}

    const GrResources* parent() const { return parent_; }
    /// Whether a name was found only in the enclosing level.
    bool hasInherited() const { return hasInherited_; }
    /// Those of this level.
    const PdfObject& fonts() const { return dictionary_.dictGet("Font"); }
    const PdfObject& findFont(std::string_view name) const { return find("Font", name); }
    const PdfObject& findXObject(std::string_view name) const { return find("XObject", name); }
    const PdfObject& findPattern(std::string_view name) const { return find("Pattern", name); }
    const PdfObject& findShading(std::string_view name) const { return find("Shading", name); }
    const PdfObject& findExtGState(std::string_view name) const { return find("ExtGState", name); }
    /// Of marked content.
    const PdfObject& findProperties(std::string_view name) const { return find("Properties", name); }
    /// What a name stands for; any other description of a colour space stands for itself.
    const PdfObject& findColorSpace(const PdfObject& space) const {
        const PdfObject& found = space.isName() ? find("ColorSpace", space.asName()) : space;
        return found.isNull() ? space : found;
    }

private:
    const PdfObject& find(std::string_view kind, std::string_view name) const {
        const PdfObject& found = dictionary_.dictGet(kind).dictGet(name);
        if (!found.isNull() || !parent_) return found;
        const PdfObject& inherited = parent_->find(kind, name);
        hasInherited_ |= !inherited.isNull();
        return inherited;
    }

    const PdfObject& dictionary_;
    const GrResources* parent_;
    mutable bool hasInherited_ = false;
};

}  // namespace folioport::pdfreader
