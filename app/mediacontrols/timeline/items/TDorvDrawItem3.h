#pragma once

#include <QFont>
#include <QImage>
#include <QPainter>
#include <QRect>
#include <QString>
#include <memory>
#include <optional>

#include "app/mediacontrols/timeline/items/TDorvTimeLineParam3.h"
#include "app/mediacontrols/timeline/skin/timelineSkin.h"
#include "app/util/drawing.h"

namespace folioport::mediacontrols {

using util::TDorvAlignStyle;

/// What a container draws: a line, the header of a group, or a selection on a line. It is rendered once into a picture
/// of its visible part, which is drawn until the item changes. Lines and groups have theirs in that of the container.
class TDorvDrawItem3 {
public:
    enum Kind : quint8 { lineItem, groupItem, selectionItem };

    TDorvDrawItem3(Kind kind, const QString& skinName) : skinName_(skinName), kind_(kind) {}
    virtual ~TDorvDrawItem3();
    TDorvDrawItem3(const TDorvDrawItem3&) = delete;
    TDorvDrawItem3& operator=(const TDorvDrawItem3&) = delete;

    /// All owners delete items this way: an item that is still told of in a handler lives until the call has returned,
    /// and has IsDeleted.
    static void release(std::unique_ptr<TDorvDrawItem3> item);

    Kind ItemKind() const { return kind_; }
    /// The item's number as the container's DeleteLine or DeleteGroup takes it; that of a selection on its line.
    int Index() const;
    /// For who owns the list. Lists are numbered only when a number is asked for.
    void setIndex(int index) { index_ = index; }
    /// Numbers the items that this one contains.
    virtual void numberMembers() const {}

    TDorvTimeLineParam3* Param = nullptr;
    /// The line of a selection.
    TDorvDrawItem3* OwnerItem = nullptr;
    /// A press that is under way: 0 for none, 2 with the right button, 7 with another; more in derived classes.
    int MouseState = 0;
    /// What OnTryChangeCursor has answered for the last point.
    bool CursorAccept = false;
    bool IsDeleted = false;
    QString Hint;

    bool Visible() const { return isVisible_; }
    virtual void SetVisible(bool isVisible);
    /// Whether it is switched on, in a container that is enabled.
    bool Enabled() const;
    bool isSwitchedOn() const { return isSwitchedOn_; }
    virtual void SetEnabled(bool isEnabled);
    /// A disabled item can't be selected.
    bool Selected() const { return isSelected_; }
    virtual void SetSelected(bool isSelected);
    bool ShowHint() const { return showsHint_; }
    virtual void SetShowHint(bool showsHint) { showsHint_ = showsHint; }
    const QString& Caption() const { return caption_; }
    void SetCaption(const QString& caption);
    TDorvAlignStyle TLTextAlign() const { return textAlign_; }
    void SetTLTextAlign(TDorvAlignStyle align);
    const QString& SkinName() const { return skinName_; }
    void SetSkinName(const QString& name);

    /// The item's own font, or else that of the item that contains it, or of the container.
    QFont GetFont() const;
    virtual void SetFont(const QFont& font);

    /// Where the item lies in the container; a selection: in the track area of its line.
    virtual QRect DrawRect() const = 0;
    /// The part of it that can be in view.
    virtual QRect ViewRect() const { return DrawRect(); }
    virtual void SetDrawRect(const QRect& rect) = 0;
    int Width() const { return DrawRect().width(); }
    int Height() const { return DrawRect().height(); }
    virtual int GetHeight() const { return Height(); }
    /// In the timeline's coordinates.
    virtual QRect GetItemRect() const = 0;
    /// Whether some of it is in view.
    virtual bool IsVisible() const;

    /// What lies at a point of the container; a selection: of the track area. The values are those of each class.
    virtual int HitTest(const QPoint& point, TDorvDrawItem3* item = nullptr) = 0;
    virtual int MouseDown(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) = 0;
    virtual int MouseUp(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) = 0;
    /// `accept` gets the answer of OnTryChangeCursor.
    virtual int MouseMove(Qt::KeyboardModifiers modifiers, int x, int y, bool& accept) = 0;
    /// False when the point lies outside.
    virtual bool DblClick(const QPoint& point);

    /// Draws the item where GetRectForPaint says, from its picture when that is still right.
    virtual void Draw(QPainter& painter);
    /// The next Draw renders the item anew; the container, or the item that contains it, hears of it.
    void RedrawMe();
    bool NeedRedraw() const { return needsRedraw_; }
    void SetNeedRedraw() { needsRedraw_ = true; }
    bool hasPicture() const { return !picture_.isNull(); }
    /// The item isn't in view: it forgets what only drawing needs.
    virtual void dropPicture();

    /// Where the picture goes.
    virtual QRect GetRectForPaint() const = 0;

protected:
    /// Draws everything, also what handlers draw, into a rectangle that begins at (0, 0).
    void drawParts(QPainter& painter, const QRect& whole);
    /// Draws the item into its picture, whose rectangle is `rect`, from (0, 0) on. Does nothing without DefaultDraw.
    virtual void DrawItem(QPainter& painter, const QRect& rect) = 0;
    virtual void DrawInternalArea(QPainter&, const QRect&) {}
    /// What is drawn over all, also over what handlers have drawn.
    virtual void DrawAfterEvent(QPainter&) {}
    /// Puts the picture into its place.
    virtual void DrawBitmap(QPainter& painter, const QRect& rect);
    void DrawItemRect(QPainter& painter, const QColor& color, const QRect& rect) const;
    /// False when OnBeginDraw has refused the drawing that is under way.
    bool DefaultDraw() const { return isDrawnByDefault_; }
    const QImage& ItemImage() const { return picture_; }

    /// The record of the item's skin name. Null without a skin.
    template <class SkinData>
    const SkinData* skinEntry() const {
        return findEntry<SkinData>(Param ? Param->SkinData : nullptr, skinName_);
    }

private:
    void render(const QRect& rect, QSize size, qreal ratio);

    QImage picture_;
    QString caption_, skinName_;
    std::optional<QFont> font_;
    TDorvAlignStyle textAlign_ = util::alsCenterCenter;
    int index_ = -1;
    Kind kind_;
    bool isVisible_ = true;
    bool isSwitchedOn_ = true;
    bool isSelected_ = false;
    bool showsHint_ = false;
    bool needsRedraw_ = true;
    bool isDrawnByDefault_ = true;
};

}  // namespace folioport::mediacontrols
