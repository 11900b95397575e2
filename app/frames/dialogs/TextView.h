#pragma once

#include <QTextEdit>
#include <vector>

namespace folioport::window {

/// Text to read and to copy, letter for letter. It is as high as it needs, up to a limit; from there on it scrolls.
class TextView : public QTextEdit {
public:
    struct Line {
        QString icon;
        QPalette::ColorRole color;  // of the icon
        QString text;
        QString detail;  // below the text
        QPalette::ColorRole detailColor = QPalette::PlaceholderText;
    };

    explicit TextView(QWidget* parent = nullptr);

    void showText(const QString& text);
    void showLines(const std::vector<Line>& lines);

private:
    void fit();
};

}  // namespace folioport::window
