#pragma once

#include <cstdint>

namespace folioport {

/// The answer of an interface method: 0 is success, negative values are failures.
using HRESULT = std::int32_t;

constexpr HRESULT result(std::uint32_t code) { return static_cast<HRESULT>(code); }

inline constexpr HRESULT S_OK = 0;
inline constexpr HRESULT S_FALSE = 1;
inline constexpr HRESULT E_ABORT = result(0x80004004);  // cancelled
inline constexpr HRESULT E_INVALIDARG = result(0x80070057);

inline constexpr HRESULT errorUnexpected = result(0x80040300);
inline constexpr HRESULT errorFileAccess = result(0x80040303);
inline constexpr HRESULT errorFileFormat = result(0x80040304);
inline constexpr HRESULT errorPassword = result(0x80040305);  // needed or wrong
inline constexpr HRESULT errorTaskXml = result(0x80040351);
inline constexpr HRESULT errorWorkFolder = result(0x80040352);  // for a spreadsheet on its way to MHT
inline constexpr HRESULT errorConversion = result(0x80040354);  // type check, load or save failed
inline constexpr HRESULT errorAddObjects = result(0x80040355);
inline constexpr HRESULT errorCopy = result(0x80040356);  // copying a file of the target's format
inline constexpr HRESULT errorImagesFolder = result(0x80040357);
inline constexpr HRESULT errorNoLoadFolder = result(0x80040376);
inline constexpr HRESULT errorNothingToSave = result(0x80040379);
inline constexpr HRESULT errorPrintableArea = result(0x8004037A);  // a page is larger

}  // namespace folioport
