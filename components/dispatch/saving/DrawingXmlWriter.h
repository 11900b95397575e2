#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <stop_token>
#include <thread>

#include "interfaces/IKwOfficeViewer.h"

namespace folioport::dispatch {

/// Writes a pivot folder as drawing XML on a thread of its own, a little ahead of the layout that takes it. Its end, or
/// a stop, ends the writing.
class DrawingXmlWriter {
public:
    DrawingXmlWriter(const std::filesystem::path& pivotFolder, const std::stop_token& stop);

    /// As IKwOfficeViewer::SetDrawingXmlSource() takes it. It may outlive this object.
    std::function<DrawingXmlPiece()> source() const;

private:
    class Queue;

    const std::shared_ptr<Queue> queue_;
    std::jthread thread_;
    const std::stop_callback<std::function<void()>> stopWriting_;
};

}  // namespace folioport::dispatch
