/*
 * Passes each call on to the part of the document concerned: the catalog, the information items,
 * the encryption, the stored objects or the pages. The bodies here run as lambdas inside call, and
 * its HRESULT is what the caller gets. Results go out through reference parameters that are
 * assigned only once the value has been read, so a failing read leaves the caller's variable
 * alone, except in GetInfoItem. Settings of a page go through sheet(), while its size is read from
 * the current page.
 */
#pragma once

#include "components/pdfwriter/calls/WriterCore.h"

namespace folioport::pdfwriter {

/// The calls of IPDFWriter on the document as a whole, and on the sheets of its pages.
class DocumentCalls : public virtual WriterCore {
public:
    HRESULT SaveToFile(const std::filesystem::path& file) override;
    HRESULT SetPDFCompressionMode(std::int32_t flags) override {
        return call([&] { document().objects().SetPDFCompressionMode(flags); });
    }

    HRESULT SetPDFPageMode(std::int32_t mode) override {
        return call([&] { document().catalog().SetPDFPageMode(mode); });
    }
    HRESULT GetPDFPageMode(std::int32_t& mode) override {
        return call([&] { mode = document().catalog().GetPDFPageMode(); });
    }
    HRESULT SetPDFPageLayout(std::int32_t layout) override {
        return call([&] { document().catalog().SetPDFPageLayout(layout); });
    }
    HRESULT GetPDFPageLayout(std::int32_t& layout) override {
        return call([&] { layout = document().catalog().GetPDFPageLayout(); });
    }
    HRESULT SetPDFViewerPreference(std::int32_t flags) override {
        return call([&] { document().catalog().SetPDFViewerPreference(flags); });
    }
    HRESULT GetPDFViewerPreference(std::int32_t& flags) override {
        return call([&] { flags = document().catalog().GetPDFViewerPreference(); });
    }
    // The action number is ignored: the document opens at the current destination. Without one the
    // call fails with noCurrentDestination.
    HRESULT SetPDFOpenAction(std::int32_t /*action*/) override {
        return call([&] {
            document().catalog().SetPDFOpenAction(&open().destinations.current(CPdfError::noCurrentDestination));
        });
    }
    HRESULT AddLabel(std::int32_t pageIndex, std::int32_t style, std::int32_t firstNumber,
                     const std::string& prefix) override {
        return call([&] { document().catalog().AddLabel(pageIndex, style, firstNumber, prefix); });
    }

    // The old text is cleared first, so a failing read leaves the caller with no text instead of
    // that of an earlier call.
    HRESULT GetInfoItem(std::int32_t item, std::optional<std::string>& text) override {
        return call([&] {
            text.reset();
            text = document().info().GetInfoItem(item);
        });
    }
    HRESULT SetInfoItem(std::int32_t item, const std::string& text) override {
        return call([&] { document().info().SetInfoItem(item, text); });
    }
    HRESULT SetInfoDateItem(std::int32_t item, std::int32_t year, std::int32_t month, std::int32_t day,
                            std::int32_t hour, std::int32_t minutes, std::int32_t seconds, std::int32_t zoneSign,
                            std::int32_t zoneHours, std::int32_t zoneMinutes) override {
        return call([&] {
            // The braces fill one date value by position, so the order of the nine numbers
            // matters; the zone is split into a sign, hours and minutes.
            document().info().SetInfoDateItem(
                item, {year, month, day, hour, minutes, seconds, zoneSign, zoneHours, zoneMinutes});
        });
    }

    HRESULT SetPDFPassword(const std::string& ownerPassword, const std::string& userPassword) override;
    HRESULT SetPDFPermission(std::int32_t permission) override {
        return call([&] { document().encryption().SetPDFPermission(permission); });
    }
    // Neither the mode nor the key length is checked here; what happens to a bad value is up to
    // the encryption dictionary.
    HRESULT SetPDFEncryptionMode(std::int32_t mode, std::int32_t keyLength) override {
        return call([&] { document().encryption().SetPDFEncryptionMode(mode, keyLength); });
    }
    HRESULT SetEncryptOn() override {
        return call([&] { document().encryption().SetEncryptOn(); });
    }
    HRESULT SetEncryptOff() override {
        return call([&] { document().encryption().SetEncryptOff(); });
    }

    HRESULT AddNewPage() override {
        return call([&] { pages().AddNewPage(); });
    }
    // Zero is a normal answer, but SaveToFile refuses a document in that state.
    HRESULT GetPagesCount(std::int32_t& count) override {
        return call([&] { count = document().pages().count(); });
    }
    // Gives S_FALSE for an index with no page. That is a success code, so a caller that tests only
    // for failure will not notice that no page was selected.
    HRESULT SetCurrentPage(std::int32_t index) override;
    HRESULT GetCurrentPageIndex(std::int32_t& index) override {
        return call([&] { index = document().pages().GetCurrentPageIndex(); });
    }
    HRESULT SetPageWidth(double width) override {
        return call([&] { sheet().SetPageWidth(width); });
    }
    HRESULT SetPageHeight(double height) override {
        return call([&] { sheet().SetPageHeight(height); });
    }
    // Without a page the width is 0 and the call still succeeds, so 0 has to be read as "no page".
    HRESULT GetWidth(double& width) override {
        return call([&] { width = hasPage() ? pages().GetCurrentPage().GetWidth() : 0; });
    }
    // As for the width, hasPage is asked before the current page is touched.
    HRESULT GetHeight(double& height) override {
        return call([&] { height = hasPage() ? pages().GetCurrentPage().GetHeight() : 0; });
    }
    HRESULT SetSize(std::int32_t size, std::int32_t direction) override {
        return call([&] { sheet().SetSize(size, direction); });
    }
    HRESULT SetRotate(std::int32_t angle) override {
        return call([&] { sheet().SetRotate(angle); });
    }
    HRESULT SetSlideShow(std::int32_t kind, double displayTime, double transitionTime) override {
        return call([&] { sheet().SetSlideShow(kind, displayTime, transitionTime); });
    }
};

}  // namespace folioport::pdfwriter
