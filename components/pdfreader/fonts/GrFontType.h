#pragma once

namespace folioport::pdfreader {

/// What a font's dictionaries say that it is. What its program really is, FontProgram tells.
enum class GrFontType {
    Unknown,
    Type1,
    Type1C,
    Type1COT,
    Type3,
    TrueType,
    TrueTypeOT,
    CIDType0,
    CIDType0C,
    CIDType0COT,
    CIDType2,
    CIDType2OT
};

}  // namespace folioport::pdfreader
