#include "components/fo/shapes/presets.h"

namespace folioport::fo {
namespace {

void drawTerminator(Sketch& box) {
    const Sketch::Point radii{box.width * 0.1609, box.centreY};
    box.lines({{radii.x, 0}, {box.width - radii.x, 0}})
        .arc(radii, 270, 180)
        .lines({{radii.x, box.height}})
        .arc(radii, 90, 180)
        .close();
    box.textInside(radii.x * cornerDepth, radii.y * cornerDepth);
}

void drawInputOutput(Sketch& box) {
    box.polygon({{0, box.height}, {box.width / 5, 0}, {box.width, 0}, {box.width * 0.8, box.height}})
        .textInside(box.width / 5, 0);
}

void drawPredefinedProcess(Sketch& box) {
    drawRectangle(box);
    box.stroke()
        .lines({{box.width / 8, 0}, {box.width / 8, box.height}})
        .move({box.width * 7 / 8, 0})
        .lines({{box.width * 7 / 8, box.height}})
        .textInside(box.width / 8, 0);
}

void drawDocument(Sketch& box) {
    const double foot = box.height * 0.802;
    box.lines({{0, 0}, {box.width, 0}, {box.width, foot}})
        .curve({box.centreX, foot}, {box.centreX, box.height * 1.1075}, {0, box.height * 0.934})
        .close()
        .text(0, 0, box.width, foot);
}

void drawPreparation(Sketch& box) {
    box.polygon({{0, box.centreY},
                 {box.width / 5, 0},
                 {box.width * 0.8, 0},
                 {box.width, box.centreY},
                 {box.width * 0.8, box.height},
                 {box.width / 5, box.height}})
        .textInside(box.width / 5, 0);
}

void drawManualInput(Sketch& box) {
    box.polygon({{0, box.height / 5}, {box.width, 0}, {box.width, box.height}, {0, box.height}})
        .text(0, box.height / 5, box.width, box.height);
}

void drawManualOperation(Sketch& box) {
    box.polygon({{0, 0}, {box.width, 0}, {box.width * 0.8, box.height}, {box.width / 5, box.height}})
        .textInside(box.width / 5, 0);
}

void drawOffPageConnector(Sketch& box) {
    box.polygon(
           {{0, 0}, {box.width, 0}, {box.width, box.height * 0.8}, {box.centreX, box.height}, {0, box.height * 0.8}})
        .text(0, 0, box.width, box.height * 0.8);
}

void drawInternalStorage(Sketch& box) {
    const double left = box.width / 8, top = box.height / 8;
    drawRectangle(box);
    box.stroke().lines({{left, 0}, {left, box.height}}).move({0, top}).lines({{box.width, top}});
    box.text(left, top, box.width, box.height);
}

void drawDocuments(Sketch& box) {
    const double right = box.width * 0.861, top = box.height * 0.17, foot = box.height * 0.834;
    for (const double sheet : {2.0, 1.0}) {
        const double left = box.width * 0.0695 * sheet, lift = top * sheet / 2;
        box.add(graphics::Path::rectangle({left, top - lift, right, foot - top})).figure();
    }
    box.lines({{0, top}, {right, top}, {right, foot}})
        .curve({right / 2, foot}, {right / 2, box.height * 1.09}, {0, box.height * 0.962})
        .close()
        .text(0, top, right, foot);
}

void drawPunchedCard(Sketch& box) {
    box.polygon({{0, box.height / 5}, {box.width / 5, 0}, {box.width, 0}, {box.width, box.height}, {0, box.height}})
        .text(0, box.height / 5, box.width, box.height);
}

void drawPunchedTape(Sketch& box) {
    const Sketch::Point radii{box.width / 4, box.height / 10};
    box.move({0, radii.y}).arc(radii, 180, -180).arc(radii, 180, 180).lines({{box.width, box.height - radii.y}});
    box.arc(radii, 0, -180).arc(radii, 0, 180).close().textInside(0, 2 * radii.y);
}

void drawOr(Sketch& box) {
    drawEllipse(box);
    box.stroke().lines({{box.centreX, 0}, {box.centreX, box.height}});
    box.move({0, box.centreY}).lines({{box.width, box.centreY}});
}

void drawSummingJunction(Sketch& box) {
    const double left = box.centreX * cornerDepth, top = box.centreY * cornerDepth;
    drawEllipse(box);
    box.stroke().lines({{left, top}, {box.width - left, box.height - top}});
    box.move({box.width - left, top}).lines({{left, box.height - top}});
}

void drawCollate(Sketch& box) {
    const Sketch::Point centre{box.centreX, box.centreY};
    box.polygon({{0, 0}, {box.width, 0}, centre, {box.width, box.height}, {0, box.height}, centre})
        .textInside(box.width / 4, box.height / 4);
}

void drawSort(Sketch& box) {
    drawDiamond(box);
    box.stroke().lines({{0, box.centreY}, {box.width, box.centreY}});
}

void drawOfflineStorage(Sketch& box) {
    const double low = box.height * 0.8;
    box.polygon({{0, 0}, {box.width, 0}, {box.centreX, box.height}})
        .text(box.width / 4, 0, box.width * 0.75, box.centreY);
    box.stroke().lines({{box.width * 0.4, low}, {box.width * 0.6, low}});
}

void drawOnlineStorage(Sketch& box) {
    const Sketch::Point radii{box.width / 6, box.centreY};
    box.lines({{radii.x, 0}, {box.width, 0}}).arc(radii, 270, -180).lines({{radii.x, box.height}}).arc(radii, 90, 180);
    box.close().textInside(radii.x, 0);
}

void drawMagneticTape(Sketch& box) {
    const double foot = box.height - box.centreY * cornerDepth;
    box.move({box.centreX, box.height})
        .arc({box.centreX, box.centreY}, 90, 270 + std::atan2(box.height, box.width) / graphics::radiansPerDegree)
        .lines({{box.width, foot}, {box.width, box.height}})
        .close();
    box.textInside(box.centreX * cornerDepth, box.centreY * cornerDepth);
}

void drawDisplay(Sketch& box) {
    const Sketch::Point radii{box.width / 6, box.centreY};
    box.lines({{0, box.centreY}, {radii.x, 0}, {box.width - radii.x, 0}}).arc(radii, 270, 180);
    box.lines({{radii.x, box.height}}).close().textInside(radii.x, 0);
}

void drawDelay(Sketch& box) {
    box.lines({{0, 0}, {box.centreX, 0}}).arc({box.centreX, box.centreY}, 270, 180).lines({{0, box.height}}).close();
    box.text(0, box.centreY * cornerDepth, box.width - box.centreX * cornerDepth,
             box.height - box.centreY * cornerDepth);
}

void drawDisk(Sketch& box) { drawCylinder(box, box.height / 3); }

}  // namespace

std::span<const NamedPreset> flowChartPresets() {
    static constexpr NamedPreset presets[] = {
        {"flowChartAlternateProcess", drawRoundRectangle},
        {"flowChartDecision", drawDiamond},
        {"flowChartInputOutput", drawInputOutput},
        {"flowChartPredefinedProcess", drawPredefinedProcess},
        {"flowChartInternalStorage", drawInternalStorage},
        {"flowChartDocument", drawDocument},
        {"flowChartMultidocument", drawDocuments},
        {"flowChartTerminator", drawTerminator},
        {"flowChartPreparation", drawPreparation},
        {"flowChartManualInput", drawManualInput},
        {"flowChartManualOperation", drawManualOperation},
        {"flowChartConnector", drawEllipse},
        {"flowChartOffpageConnector", drawOffPageConnector},
        {"flowChartPunchedCard", drawPunchedCard},
        {"flowChartPunchedTape", drawPunchedTape},
        {"flowChartSummingJunction", drawSummingJunction},
        {"flowChartOr", drawOr},
        {"flowChartCollate", drawCollate},
        {"flowChartSort", drawSort},
        {"flowChartExtract", drawTriangle},
        {"flowChartMerge", upsideDown<drawTriangle>},
        {"flowChartOfflineStorage", drawOfflineStorage},
        {"flowChartOnlineStorage", drawOnlineStorage},
        {"flowChartMagneticTape", drawMagneticTape},
        {"flowChartMagneticDisk", drawDisk},
        {"flowChartMagneticDrum", mirrored<transposed<drawDisk>>},
        {"flowChartDisplay", drawDisplay},
        {"flowChartDelay", drawDelay},
    };
    return presets;
}

}  // namespace folioport::fo
