#pragma once

#include <QWidget>
#include <vector>

class QComboBox;

namespace folioport::window {

/// One setting that has a few values; the first is the default.
class ChoiceFrame : public QWidget {
public:
    struct Choice {
        const char* text;  // its key
        const char* value;
    };

    ChoiceFrame(const char* name, const char* caption, const std::vector<Choice>& choices, QWidget* parent);

    /// Null for the default.
    const char* value() const;

private:
    const std::vector<Choice> choices_;
    QComboBox* box_;
};

}  // namespace folioport::window
