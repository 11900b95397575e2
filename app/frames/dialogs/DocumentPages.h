#pragma once

#include <QScrollArea>
#include <vector>

#include "app/documents/DocumentDesk.h"
#include "app/documents/Notices.h"
#include "app/frames/preview/TThreadWaitThumbnail.h"
#include "platform/files/TemporaryFolder.h"

class QLabel;

namespace folioport::window {

/// All pages of a short document, one below the other.
class DocumentPages : public QScrollArea {
public:
    DocumentPages(const std::filesystem::path& file, QWidget* parent);

private:
    void showPages();

    TemporaryFolder folder_;
    Notices notices_;
    DocumentDesk desk_;
    std::vector<QLabel*> pages_;
    TThreadWaitThumbnail thread_;  // last: ends first
};

}  // namespace folioport::window
