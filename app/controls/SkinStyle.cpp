/*
 * Draws the program's widgets flat on top of Qt's Fusion style, which still does whatever isn't
 * handled here. Qt calls the overrides with an option; they pass it to the free functions above
 * them, which paint from its state and palette alone. Colours come by palette role as Skin assigns
 * them: Link is the accent, LinkVisited the text on it, Mid the border, Midlight the hover and
 * Highlight the selection. Some numbers belong together across methods, such as the scroll bar's
 * width and its slider's margin, or the shift of a combo box's text and its extra width.
 */
#include "app/controls/SkinStyle.h"

#include <QApplication>
#include <QMenu>
#include <QPainter>
#include <QPointer>
#include <QStyleOptionSlider>
#include <algorithm>

#include "app/controls/Skin.h"
#include "app/controls/drawChevron.h"
#include "app/controls/drawSurface.h"
#include "app/icons/icons.h"

namespace folioport::controls {

namespace {

// Takes the places of the parts from the style's own subControlRect, so the metrics in
// pixelMetric() apply to the drawing too. The ground is filled first, then come the arrows and
// last the slider.
void drawScrollBar(const QStyleOptionSlider& option, QPainter& painter, const QStyle& style, const QWidget* widget) {
    const QPalette& palette = option.palette;
    const bool isEnabled = option.state & QStyle::State_Enabled;
    const bool isUpright = option.orientation == Qt::Vertical;
    painter.fillRect(option.rect, palette.window());

    auto part = [&](QStyle::SubControl control) {
        return style.subControlRect(QStyle::CC_ScrollBar, &option, control, widget);
    };
    // Only the active part lights up, and only while the mouse is over the bar or presses it; the
    // other parts keep the quiet colour.
    auto color = [&](QStyle::SubControl control) {
        bool isHot =
            option.activeSubControls & control && option.state & (QStyle::State_MouseOver | QStyle::State_Sunken);
        return isHot && isEnabled ? palette.color(QPalette::Text) : palette.color(QPalette::PlaceholderText);
    };
    auto arrow = [&](QStyle::SubControl control, Qt::ArrowType upright, Qt::ArrowType flat) {
        // Qt can ask for some parts only; those that aren't in `subControls` are left out.
        if (!(option.subControls & control)) return;
        drawChevron(painter, QRectF(part(control)).center(), isUpright ? upright : flat,
                    isEnabled ? color(control) : palette.color(QPalette::Mid));
    };
    arrow(QStyle::SC_ScrollBarSubLine, Qt::UpArrow, Qt::LeftArrow);
    arrow(QStyle::SC_ScrollBarAddLine, Qt::DownArrow, Qt::RightArrow);

    // With equal ends there is nothing to scroll, so only the ground and the arrows remain.
    if (!isEnabled || option.minimum == option.maximum || !(option.subControls & QStyle::SC_ScrollBarSlider)) return;
    // Taken off both long sides: a bar 12 wide leaves a slider 6 wide, which the radius of 3
    // rounds fully at its ends.
    const int margin = 3;
    QColor face = color(QStyle::SC_ScrollBarSlider);
    face.setAlphaF(face.alphaF() * 0.5F);
    drawSurface(
        painter,
        part(QStyle::SC_ScrollBarSlider)
            .adjusted(isUpright ? margin : 0, isUpright ? 0 : margin, isUpright ? -margin : 0, isUpright ? 0 : -margin),
        3, face);
}

/// What a control shows of the mouse; invalid at rest.
QColor activeFace(const QStyleOption& option) {
    if (!(option.state & QStyle::State_Enabled)) return {};
    // Asked before the hover, because a pressed control usually has the mouse over it as well.
    if (option.state & QStyle::State_Sunken) return option.palette.color(QPalette::Highlight);
    return option.state & QStyle::State_MouseOver ? option.palette.color(QPalette::Midlight) : QColor();
}

/// The button that the window is there for: the only one filled with the accent.
void drawDefaultButton(const QStyleOption& option, QPainter& painter) {
    const QPalette& palette = option.palette;
    QColor face = palette.color(QPalette::Link);
    // The palette doesn't say whether the skin is dark, so the lightness of Base decides.
    const bool isDark = palette.color(QPalette::Base).lightness() < 128;
    // On a light skin hover and press both darken, the press more: darker(125) leaves 80 % of the
    // brightness, darker(112) about 89 %. On a dark skin hover brightens and only the press
    // darkens.
    if (option.state & QStyle::State_Sunken)
        face = isDark ? face.darker(115) : face.darker(125);
    else if (option.state & QStyle::State_MouseOver)
        face = isDark ? face.lighter(108) : face.darker(112);
    drawSurface(painter, option.rect, 4, face);
    // The ring lies inside the face and has the colour of the text on the accent, since one in the
    // accent itself would not show.
    if (option.state & QStyle::State_HasFocus)
        drawSurface(painter, option.rect.adjusted(2, 2, -2, -2), 3, {}, palette.color(QPalette::LinkVisited));
}

// Draws push buttons and, called from drawComplexControl, combo boxes without an edit field. Being
// switched on outweighs hover and press.
void drawButton(const QStyleOption& option, QPainter& painter) {
    // Null for a combo box's option, which therefore can't count as a default button. A disabled
    // default button is drawn like the others.
    const auto* button = qstyleoption_cast<const QStyleOptionButton*>(&option);
    if (button && button->features & QStyleOptionButton::DefaultButton && option.state & QStyle::State_Enabled)
        return drawDefaultButton(option, painter);
    const bool isOn = option.state & QStyle::State_On;
    const QColor active = isOn ? option.palette.color(QPalette::Highlight) : activeFace(option);
    const bool isMarked = isOn || option.state & QStyle::State_HasFocus;
    drawSurface(painter, option.rect, 4, active.isValid() ? active : option.palette.color(QPalette::Button),
                option.palette.color(isMarked ? QPalette::Link : QPalette::Mid));
    // A button that is on has an accent border already, so focus needs a second ring inside it.
    if (isOn && option.state & QStyle::State_HasFocus)
        drawSurface(painter, option.rect.adjusted(2, 2, -2, -2), 3, {}, option.palette.color(QPalette::Link));
}

void drawToolButton(const QStyleOption& option, QPainter& painter) {
    const bool isOn = option.state & QStyle::State_On;
    const QColor active = isOn ? option.palette.color(QPalette::Highlight) : activeFace(option);
    // At rest there is no face at all, and what lies behind the button shows through.
    if (active.isValid()) drawSurface(painter, option.rect, 4, active);
}

void drawField(const QStyleOption& option, QPainter& painter) {
    const bool isFocused = option.state & QStyle::State_HasFocus;
    drawSurface(painter, option.rect, 4, option.palette.color(QPalette::Base),
                option.palette.color(isFocused ? QPalette::Link : QPalette::Mid));
}

// Knows three states: off, on, and neither of the two, which is partly checked. The last is filled
// like on but gets a dash in place of the tick.
void drawCheckBox(const QStyleOption& option, QPainter& painter) {
    const QPalette& palette = option.palette;
    const bool isEnabled = option.state & QStyle::State_Enabled;
    // Stands for both fill and border of a checked box, so a disabled one turns grey as a whole.
    const QColor accent = palette.color(isEnabled ? QPalette::Link : QPalette::PlaceholderText);
    const bool isOff = option.state & QStyle::State_Off;
    const QColor active = activeFace(option);
    drawSurface(painter, option.rect, 3,
                !isOff             ? accent
                : active.isValid() ? active
                                   : palette.color(QPalette::Base),
                isOff ? palette.color(QPalette::PlaceholderText) : accent);
    if (isOff) return;
    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(QPen(palette.color(QPalette::Base), 1.8, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    // QRectF gives the true middle: for a box of 14 at 0 it is 7, where QRect::center() would say
    // 6. The marks below are drawn around this point, and restore() takes the shift back.
    painter.translate(QRectF(option.rect).center());
    if (option.state & QStyle::State_On)
        painter.drawPolyline(QPolygonF({{-3.5, 0.2}, {-1, 2.8}, {3.5, -2.5}}));
    else
        painter.drawLine(QPointF(-3, 0), QPointF(3, 0));
    painter.restore();
}

void drawRadioButton(const QStyleOption& option, QPainter& painter) {
    const QPalette& palette = option.palette;
    const bool isOn = option.state & QStyle::State_On;
    const QColor accent =
        palette.color(option.state & QStyle::State_Enabled ? QPalette::Link : QPalette::PlaceholderText);
    const QColor active = activeFace(option);
    // Half the width makes a circle, provided that the rectangle is square.
    const qreal radius = option.rect.width() / 2.0;
    drawSurface(painter, option.rect, radius,
                isOn               ? accent
                : active.isValid() ? active
                                   : palette.color(QPalette::Base),
                isOn ? accent : palette.color(QPalette::PlaceholderText));
    // The dot lies 4 inside on each side: a button of 14 with radius 7 gets a dot of 6 with radius
    // 3.
    if (isOn) drawSurface(painter, option.rect.adjusted(4, 4, -4, -4), radius - 4, palette.color(QPalette::Base));
}

/// A thin line, filled up to a round handle.
void drawSlider(const QStyleOptionSlider& option, QPainter& painter, const QStyle& style, const QWidget* widget) {
    const QPalette& palette = option.palette;
    const QColor accent = palette.color(option.state & QStyle::State_Enabled ? QPalette::Link : QPalette::Mid);
    const QRect place = style.subControlRect(QStyle::CC_Slider, &option, QStyle::SC_SliderHandle, widget);
    // The handle has a size of its own and takes only its centre from the style.
    QRect handle(0, 0, 14, 14);
    handle.moveCenter(place.center());
    const bool isUpright = option.orientation == Qt::Vertical;
    // QRect::center() rounds down, so the 4 pixels start one before it: a handle from 0 to 14 has
    // its centre at 6, and the line covers 5 to 9, which is even about the true middle 7.
    QRect line = isUpright ? QRect(handle.center().x() - 1, option.rect.y() + 1, 4, option.rect.height() - 2)
                           : QRect(option.rect.x() + 1, handle.center().y() - 1, option.rect.width() - 2, 4);
    drawSurface(painter, line, 2, palette.color(QPalette::Mid));
    if (isUpright == option.upsideDown)
        isUpright ? line.setBottom(handle.center().y()) : line.setRight(handle.center().x());
    else
        isUpright ? line.setTop(handle.center().y()) : line.setLeft(handle.center().x());
    drawSurface(painter, line, 2, accent);
    // Three pixels more on each side make 20, hence the radius of 10 for a round ring.
    if (option.state & QStyle::State_HasFocus) drawSurface(painter, handle.adjusted(-3, -3, 3, 3), 10, {}, accent);
    // Comes last, to cover the place where the two lines meet.
    drawSurface(painter, handle, 7, accent);
}

/// A thin line, with the text behind it.
void drawProgressBar(const QStyleOptionProgressBar& bar, QPainter& painter, const QStyle& style) {
    constexpr int height = 6, gap = 8;
    // Room for the longest percentage is kept from the start, so the line doesn't get shorter as
    // the number grows.
    const int textWidth = bar.textVisible ? bar.fontMetrics.horizontalAdvance("100 %") + gap : 0;
    QRect line(bar.rect.x(), bar.rect.y() + (bar.rect.height() - height) / 2, bar.rect.width() - textWidth, height);
    drawSurface(painter, line, height / 2.0, bar.palette.color(QPalette::Mid));
    // Multiplied before dividing, as whole numbers would otherwise give 0 for nearly the whole
    // run: 300 * 50 / 200 fills 75. A bar with equal ends divides by 1 and not by 0.
    line.setWidth(line.width() * (bar.progress - bar.minimum) / std::max(1, bar.maximum - bar.minimum));
    drawSurface(painter, line, height / 2.0, bar.palette.color(QPalette::Link));
    if (bar.textVisible)
        style.drawItemText(&painter, bar.rect, Qt::AlignRight | Qt::AlignVCenter, bar.palette, true, bar.text,
                           QPalette::WindowText);
}

void drawTab(const QStyleOption& option, QPainter& painter) {
    const QColor active = activeFace(option);
    const bool isSelected = option.state & QStyle::State_Selected;
    // The hover face ends 4 pixels above the bottom and so stays clear of the strip where a
    // selected tab has its line, 3 high.
    if (active.isValid() && !isSelected) drawSurface(painter, option.rect.adjusted(0, 0, 0, -4), 4, active);
    if (!isSelected) return;
    const QRect line(option.rect.x() + 8, option.rect.y() + option.rect.height() - 3, option.rect.width() - 16, 3);
    drawSurface(painter, line, 1.5, option.palette.color(QPalette::Link));
}

}  // namespace

SkinStyle::SkinStyle() : QProxyStyle("fusion") {}

// One object serves all widgets, because setStyle doesn't take ownership. The application is its
// parent and deletes it; the QPointer is then null, and a later call makes a new one. The
// application object has to exist before the first call.
SkinStyle* SkinStyle::shared() {
    static QPointer<SkinStyle> style;
    if (!style) {
        style = new SkinStyle;
        style->setParent(qApp);
    }
    return style;
}

QPalette SkinStyle::standardPalette() const {
    // Copied once from a passing Skin with the default light colours. It doesn't follow later
    // changes of a skin; controls set their palette themselves.
    static const QPalette palette = Skin().palette();
    return palette;
}

void SkinStyle::drawPrimitive(PrimitiveElement element, const QStyleOption* option, QPainter* painter,
                              const QWidget* widget) const {
    switch (element) {
        case PE_PanelTipLabel:
            return drawSurface(*painter, option->rect, 0, option->palette.color(QPalette::ToolTipBase),
                               option->palette.color(QPalette::Mid));
        case PE_PanelButtonCommand: return drawButton(*option, *painter);
        case PE_PanelButtonTool: return drawToolButton(*option, *painter);
        case PE_PanelLineEdit: return drawField(*option, *painter);
        case PE_IndicatorCheckBox: return drawCheckBox(*option, *painter);
        case PE_IndicatorRadioButton: return drawRadioButton(*option, *painter);
        // Only a ring: the empty colour stands for no face.
        case PE_FrameFocusRect:
            return drawSurface(*painter, option->rect, 3, {}, option->palette.color(QPalette::Link));
        default: return QProxyStyle::drawPrimitive(element, option, painter, widget);
    }
}

void SkinStyle::drawControl(ControlElement element, const QStyleOption* option, QPainter* painter,
                            const QWidget* widget) const {
    const QPalette& palette = option->palette;
    switch (element) {
        case CE_TabBarTabShape: return drawTab(*option, *painter);
        case CE_MenuBarEmptyArea: return painter->fillRect(option->rect, palette.base());
        case CE_MenuBarItem: {
            const auto* item = static_cast<const QStyleOptionMenuItem*>(option);
            // The same ground as the empty area, so that the bar looks like one strip.
            painter->fillRect(item->rect, palette.base());
            if (const QColor face = activeFace(*item); item->state & State_Selected && face.isValid())
                drawSurface(*painter, item->rect.adjusted(2, 2, -2, -2), 4, palette.color(QPalette::Highlight));
            return drawItemText(painter, item->rect, Qt::AlignCenter | Qt::TextShowMnemonic | Qt::TextSingleLine,
                                palette, item->state & State_Enabled, item->text, QPalette::WindowText);
        }
        case CE_PushButtonLabel: {
            // The option is const, so a copy carries the changed palette on to Fusion, which draws
            // text and icon.
            auto button = *static_cast<const QStyleOptionButton*>(option);
            // The same condition as in drawButton: the text changes colour exactly when the face
            // is filled with the accent.
            if (button.features & QStyleOptionButton::DefaultButton && button.state & State_Enabled)
                button.palette.setColor(QPalette::ButtonText, palette.color(QPalette::LinkVisited));
            return QProxyStyle::drawControl(element, &button, painter, widget);
        }
        case CE_ComboBoxLabel: {
            auto box = *static_cast<const QStyleOptionComboBox*>(option);
            // An editable box is left alone, since its text is drawn by the line edit within it.
            if (!box.editable) box.rect.adjust(4, 0, 0, 0);  // as in a field
            return QProxyStyle::drawControl(element, &box, painter, widget);
        }
        case CE_ProgressBar:
            return drawProgressBar(*static_cast<const QStyleOptionProgressBar*>(option), *painter, *this);
        case CE_HeaderSection:
        case CE_HeaderEmptyArea:
            painter->fillRect(option->rect, palette.base());
            // Moves the top down to the last row: of a header 24 high, only row 23 is filled.
            return painter->fillRect(option->rect.adjusted(0, option->rect.height() - 1, 0, 0), palette.mid());
        default: return QProxyStyle::drawControl(element, option, painter, widget);
    }
}

void SkinStyle::drawComplexControl(ComplexControl control, const QStyleOptionComplex* option, QPainter* painter,
                                   const QWidget* widget) const {
    // The cast also succeeds for other controls with a slider's option, such as a dial, so the
    // kind of control is checked as well.
    if (auto* slider = qstyleoption_cast<const QStyleOptionSlider*>(option)) {
        if (control == CC_ScrollBar) return drawScrollBar(*slider, *painter, *this, widget);
        if (control == CC_Slider) return drawSlider(*slider, *painter, *this, widget);
    }
    // Only the button and its arrow are drawn here; the text follows separately as
    // CE_ComboBoxLabel. Editable boxes go on to Fusion.
    if (auto* box = qstyleoption_cast<const QStyleOptionComboBox*>(option); box && !box->editable) {
        drawButton(*box, *painter);
        const QRect arrow = subControlRect(CC_ComboBox, box, SC_ComboBoxArrow, widget);
        return drawChevron(*painter, QRectF(arrow).center(), Qt::DownArrow,
                           box->palette.color(box->state & State_Enabled ? QPalette::Text : QPalette::Mid));
    }
    QProxyStyle::drawComplexControl(control, option, painter, widget);
}

QRect SkinStyle::subElementRect(SubElement element, const QStyleOption* option, const QWidget* widget) const {
    const QRect rect = QProxyStyle::subElementRect(element, option, widget);
    const auto* frame = qstyleoption_cast<const QStyleOptionFrame*>(option);
    // Moves the text away from the rounded corners that drawField gives the frame. A line edit
    // without a frame has none and keeps its full width.
    return element == SE_LineEditContents && frame && frame->lineWidth > 0 ? rect.adjusted(4, 0, -4, 0) : rect;
}

QSize SkinStyle::sizeFromContents(ContentsType type, const QStyleOption* option, const QSize& size,
                                  const QWidget* widget) const {
    const QSize whole = QProxyStyle::sizeFromContents(type, option, size, widget);
    const auto* box = qstyleoption_cast<const QStyleOptionComboBox*>(option);
    // The condition has to match the one at CE_ComboBoxLabel. The 4 pixels of the shift are added
    // on both sides, or the longest text would lose room.
    return type == CT_ComboBox && box && !box->editable ? whole + QSize(8, 0) : whole;  // its text is moved
}

int SkinStyle::pixelMetric(PixelMetric metric, const QStyleOption* option, const QWidget* widget) const {
    switch (metric) {
        case PM_ScrollBarExtent: return 12;
        // Keeps the slider long enough to grab when the page is tiny against the range.
        case PM_ScrollBarSliderMin: return 24;
        // The selected tab is marked by its line alone, so its text must not jump.
        case PM_TabBarTabShiftVertical: return 0;
        case PM_ToolTipLabelFrameWidth: return 6;
        case PM_SmallIconSize:
            // qobject_cast gives null for a missing widget too, which then gets the usual size.
            if (qobject_cast<const QMenu*>(widget)) return 20;  // as on tool buttons
            [[fallthrough]];
        default: return QProxyStyle::pixelMetric(metric, option, widget);
    }
}

int SkinStyle::styleHint(StyleHint hint, const QStyleOption* option, const QWidget* widget,
                         QStyleHintReturn* returnData) const {
    switch (hint) {
        // The bar keeps a place of its own and doesn't fade out over the content.
        case SH_ScrollBar_Transient: return 0;
        case SH_ToolTipLabel_Opacity: return 255;
        case SH_DialogButtonBox_ButtonsHaveIcons: return 0;
        default: return QProxyStyle::styleHint(hint, option, widget, returnData);
    }
}

// Replaces the icons that file dialogs use, so that they match the program's own. Folders and
// drives are asked for with the accent's role and files with that of quiet text; anything not
// listed comes from Fusion.
QIcon SkinStyle::standardIcon(StandardPixmap icon, const QStyleOption* option, const QWidget* widget) const {
    switch (icon) {
        case SP_ArrowBack:
        case SP_FileDialogBack: return icons::line("previous");
        case SP_ArrowForward: return icons::line("next");
        case SP_FileDialogToParent: return icons::line("up");
        case SP_FileDialogNewFolder: return icons::line("newFolder");
        case SP_FileDialogDetailedView: return icons::line("list");
        case SP_FileDialogListView: return icons::line("tiles");
        case SP_DirIcon:
        case SP_DirClosedIcon:
        case SP_DirOpenIcon:
        case SP_DirLinkIcon: return icons::line("folder", QPalette::Link);
        case SP_DirHomeIcon: return icons::line("home", QPalette::Link);
        case SP_FileIcon:
        case SP_FileLinkIcon: return icons::line("file", QPalette::PlaceholderText);
        case SP_ComputerIcon:
        case SP_DriveHDIcon: return icons::line("computer", QPalette::Link);
        default: return QProxyStyle::standardIcon(icon, option, widget);
    }
}

}  // namespace folioport::controls
