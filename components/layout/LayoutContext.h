#pragma once

#include <functional>

#include "components/layout/tree/Document.h"
#include "graphics/drawing/Workload.h"

namespace folioport::layout {

class FloatContents;
class ShapedParagraphs;
class TableMeasures;

/// What all setting of one document shares. The caches change no result, only its cost.
struct LayoutContext {
    const Settings& settings;
    ShapedParagraphs& paragraphs;
    TableMeasures& tables;
    FloatContents& floats;
    /// The text of a field on the page that is being set.
    std::function<std::string(const PageField&)> textOf;
    /// Called for every paragraph and row: waits while the layout is suspended, throws Cancelled after a stop.
    std::function<void()> checkpoint;
    /// For what multiplies inside a paragraph; it comes to the checkpoint too.
    graphics::Workload work;
};

}  // namespace folioport::layout
