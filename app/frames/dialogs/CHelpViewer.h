#pragma once

#include <QPointer>
#include <QString>
#include <filesystem>

class QDialog;

namespace folioport::window {

/// Shows the help file: a web page in a window of its own, any other kind with the desktop's program for it. Beside
/// "NAME.html" may lie "NAME.de.html" and so on, which are shown in those languages.
class CHelpViewer {
public:
    ~CHelpViewer();

    std::filesystem::path file;

    /// An empty topic is the beginning. Without a file nothing happens.
    void ShowTopic(const QString& topic);

private:
    QPointer<QDialog> window_;
};

}  // namespace folioport::window
