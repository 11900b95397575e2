/*
 * Turns a set of state flags into the part of a rectangle's name that stands for them, by walking
 * a table in fixed order.
 */
#include "app/controls/UcpStateFlags.h"

namespace folioport::controls {

QString UcpStateToNamePrefix(UcpStateFlags states) {
    // The order is part of the names: 5 gives "Selected.Activated.", and no flags give an empty
    // prefix.
    static constexpr std::pair<UcpStateFlag, const char*> names[] = {{sfSelected, "Selected."},
                                                                     {sfFocused, "Focused."},
                                                                     {sfActivated, "Activated."},
                                                                     {sfDisabled, "Disabled."},
                                                                     {sfPressed, "Pressed."}};
    QString prefix;
    for (const auto& [state, name] : names)
        if (states & state) prefix += QLatin1String(name);
    return prefix;
}

}  // namespace folioport::controls
