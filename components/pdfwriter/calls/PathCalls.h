/*
 * Passes path building, painting and clipping on to the current page, packing loose coordinates
 * into points on the way. Nearly all of it goes through page(), which looks the page up anew and
 * first closes what drawing commands hold open there. No part of a path is kept in this class: the
 * calls that build one and the later call that strokes, fills, clips or ends it meet only in the
 * page, so their order matters. The outcome of each call becomes the HRESULT that call() returns
 * and keeps as the last code.
 */
#pragma once

#include "components/pdfwriter/calls/WriterCore.h"

namespace folioport::pdfwriter {

/// The calls of IPDFWriter that build and paint paths.
class PathCalls : public virtual WriterCore {
public:
    HRESULT MoveTo(double x, double y) override {
        return call([&] { page().MoveTo({x, y}); });
    }
    // readPoint takes the page from sheet() and not from page(), so a document without pages gives
    // invalidPage here, where the other calls give invalidObject. Both x and y are written even
    // when the call fails.
    HRESULT GetCurrentPosition(double& x, double& y) override {
        return readPoint(&CheckedPage::GetCurrentPosition, x, y);
    }
    HRESULT LineTo(double x, double y) override {
        return call([&] { page().LineTo({x, y}); });
    }
    HRESULT CurveTo(double x1, double y1, double x2, double y2, double x3, double y3) override {
        return call([&] { page().CurveTo({x1, y1}, {x2, y2}, {x3, y3}); });
    }
    HRESULT CurveTo2(double x2, double y2, double x3, double y3) override {
        return call([&] { page().CurveTo2({x2, y2}, {x3, y3}); });
    }
    HRESULT CurveTo3(double x1, double y1, double x3, double y3) override {
        return call([&] { page().CurveTo3({x1, y1}, {x3, y3}); });
    }
    HRESULT ClosePath() override {
        return call([&] { page().ClosePath(); });
    }
    // The sizes go on as sizes and are not turned into a second corner: (10, 20, 30, 40) reaches
    // the page as the point {10, 20} with width 30 and height 40, not as the corner {40, 60}.
    HRESULT AppendRectangle(double x, double y, double width, double height) override {
        return call([&] { page().AppendRectangle({x, y}, width, height); });
    }
    HRESULT AppendCircle(double x, double y, double radius) override {
        return call([&] { page().AppendCircle({x, y}, radius); });
    }
    HRESULT AppendEllipse(double x, double y, double radiusX, double radiusY) override {
        return call([&] { page().AppendEllipse({x, y}, radiusX, radiusY); });
    }
    HRESULT AppendArc(double x, double y, double radius, double from, double to) override {
        return call([&] { page().AppendArc({x, y}, radius, from, to); });
    }
    HRESULT AppendEllipseArc(double x, double y, double radiusX, double radiusY, double from, double to,
                             bool clockwise) override {
        return call([&] { page().AppendEllipseArc({x, y}, radiusX, radiusY, from, to, clockwise); });
    }

    HRESULT Stroke() override {
        return call([&] { page().Stroke(); });
    }
    HRESULT ClosePathStroke() override {
        return call([&] { page().ClosePathStroke(); });
    }
    HRESULT Fill() override {
        return call([&] { page().Fill(); });
    }
    HRESULT EoFill() override {
        return call([&] { page().EoFill(); });
    }
    HRESULT FillStroke() override {
        return call([&] { page().FillStroke(); });
    }
    HRESULT EoFillStroke() override {
        return call([&] { page().EoFillStroke(); });
    }
    HRESULT ClosePathFillStroke() override {
        return call([&] { page().ClosePathFillStroke(); });
    }
    HRESULT ClosePathEoFillStroke() override {
        return call([&] { page().ClosePathEoFillStroke(); });
    }
    HRESULT EndPath() override {
        return call([&] { page().EndPath(); });
    }
    HRESULT Clip() override {
        return call([&] { page().Clip(); });
    }
    HRESULT EoClip() override {
        return call([&] { page().EoClip(); });
    }
};

}  // namespace folioport::pdfwriter
