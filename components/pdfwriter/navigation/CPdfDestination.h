#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "components/pdfwriter/navigation/PageAddress.h"

namespace folioport::pdfwriter {

/// A page and how a viewer shows it; at first whole.
class CPdfDestination {
public:
    explicit CPdfDestination(PageAddress page = {}) : page_(page) {}

    /// A zoom outside 0.08 to 32 leaves the viewer's as it is.
    void SetXYZ(double left, double top, double zoom);
    void SetFit() { setView("Fit", {}); }
    void SetFitH(double top) { setView("FitH", {top}); }
    void SetFitV(double left) { setView("FitV", {left}); }
    void SetFitR(const PdfBox& box) { setView("FitR", {box.left, box.bottom, box.right, box.top}); }
    void SetFitB() { setView("FitB", {}); }
    void SetFitBH(double top) { setView("FitBH", {top}); }
    void SetFitBV(double left) { setView("FitBV", {left}); }
    /// Puts a place at the window's upper left; one outside the page is moved to its edge.
    void aimAt(Point place);

    /// As the file has it; nothing when its page doesn't exist.
    std::optional<CPdfArray> resolve(const PageTree& pages) const;

private:
    void setView(std::string_view view, std::vector<double> lengths);

    PageAddress page_;
    std::string_view view_ = "Fit";
    std::vector<double> lengths_;
    double zoom_ = 0;
    bool aimed_ = false;
};

}  // namespace folioport::pdfwriter
