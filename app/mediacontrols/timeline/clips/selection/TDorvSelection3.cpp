/*
 * Keeps a clip's times, fades and envelopes, and derives its pixels, hits and picture from them.
 * While the mouse drags, a new range or a dragged fade goes to OnSelectionChanging first, and what
 * the handler answers is then set; a range that code sets while idle is taken at once. A new range
 * is passed on to the line and the envelopes. The kind of change waits in change_ until the
 * gesture ends and report raises OnSelectionChange. Handlers may delete the selection or its
 * envelopes in between, so KeepDeleted must be in scope where members are used after them.
 */
#include "app/mediacontrols/timeline/clips/selection/TDorvSelection3.h"

#include <QGuiApplication>
#include <QPalette>
#include <algorithm>
#include <cmath>
#include <utility>

#include "app/controls/drawSurface.h"
#include "app/mediacontrols/timeline/clips/selection/SelectionLine.h"
#include "app/mediacontrols/timeline/items/drawVerticalLine.h"
#include "app/mediacontrols/timeline/skin/TDorvSelectionSkinData.h"
#include "app/mediacontrols/timeline/skin/timelineSkin.h"
#include "app/util/strings.h"

namespace folioport::mediacontrols {

namespace {

// Smaller selections are bars without a picture.
constexpr int leastPictureSide = 4;

// Where less fits, a caption that is cut would tell nothing.
constexpr int leastTextWidth = 24;

}  // namespace

TDorvSelection3::TDorvSelection3() : TDorvDrawItem3(selectionItem, QStringLiteral("DorvSelection")) {}

TDorvSelection3::~TDorvSelection3() = default;

SelectionLine* TDorvSelection3::line() const { return static_cast<SelectionLine*>(OwnerItem); }

TDorvLine3* TDorvSelection3::Line() const { return line() ? line()->self() : nullptr; }

const ParentQueries& TDorvSelection3::parent() const { return Param ? *Param->Parent : ParentQueries::none(); }

void TDorvSelection3::SetStartPos(double start, bool isForced) {
    KeepDeleted keepDeleted;
    SetPos(start, end_);
    // Set after SetPos, which returns early for an equal start and clears the kind while idle.
    if (isForced) change_ = selStart;
}

void TDorvSelection3::SetEndPos(double end, bool isForced) {
    KeepDeleted keepDeleted;
    SetPos(start_, end);
    if (isForced) change_ = selEnd;
}

void TDorvSelection3::SetPos(double start, double end) {
    if ((start == start_ && end == end_) || !std::isfinite(start) || !std::isfinite(end)) return;
    KeepDeleted keepDeleted;
    const TDorvTLSelChanging change = start != start_ ? selStart : selEnd;
    // While idle the change comes from code and isn't reported. In changedByLine and rightPressed
    // the kind is kept for a later report, but the range is set without asking. Within negotiate
    // isNegotiating_ is set, so its answer is applied here instead of being asked about again.
    change_ = MouseState == State::idle ? selNone : change;
    if (MouseState > State::idle && MouseState != State::rightPressed && !isNegotiating_)
        return negotiate(change, {start, end, fadeIn_, fadeOut_});
    setRange(start, end);
}

void TDorvSelection3::setRange(double start, double end) {
    // The edge that moved gives way when the fades no longer fit. With a range of 0 to 10 and
    // fades of 2 and 3, a start of 7 becomes 5, and an end of 4 becomes 5.
    if (const double fades = fadeIn_ + fadeOut_; end - start < fades) {
        if (start != start_)
            start = end - fades;
        else
            end = start + fades;
    }
    // Read before end_ is overwritten, and after the range was corrected. A move counts as the
    // right edge with an unchanged length.
    const bool isRightEdge = end != end_;
    start_ = start;
    end_ = end;
    if (line()) line()->timesChanged(this);
    RedrawMe();
    forEachEnvelope([&](TDorvEnvelope3& envelope) { envelope.follow(length(), isRightEdge); });
}

void TDorvSelection3::forEachEnvelope(const std::function<void(TDorvEnvelope3&)>& work) {
    if (envelopes_.empty()) return;
    // Handlers may delete envelopes.
    KeepDeleted keepDeleted;
    // Works on a copy, because a handler that adds or deletes would break a walk over envelopes_
    // itself. Envelopes deleted on the way are still visited.
    std::vector<TDorvEnvelope3*> envelopes;
    for (const auto& envelope : envelopes_) envelopes.push_back(envelope.get());
    for (TDorvEnvelope3* envelope : envelopes) work(*envelope);
}

void TDorvSelection3::SetFadeIn(double duration) {
    // Written as a negation so that NaN, for which both comparisons are false, is turned away too.
    if (!(duration >= 0 && duration <= length() - fadeOut_) || duration == fadeIn_) return;
    fadeIn_ = duration;
    RedrawMe();
}

void TDorvSelection3::SetFadeOut(double duration) {
    if (!(duration >= 0 && duration <= length() - fadeIn_) || duration == fadeOut_) return;
    fadeOut_ = duration;
    RedrawMe();
}

void TDorvSelection3::SetFadeInFromScr(int pixels) {
    dragFade(selFadeIn, pixels, fadeIn_, length() - fadeOut_, &Times::fadeIn);
}

void TDorvSelection3::SetFadeOutFromScr(int pixels) {
    dragFade(selFadeOut, pixels, fadeOut_, length() - fadeIn_, &Times::fadeOut);
}

// Asks for the fade that the pixels stand for, at most what the other fade leaves. At 10 pixels
// per unit, a length of 8 and a fade-out of 3, dragging fade-in to 70 pixels asks for 5, not 7.
void TDorvSelection3::dragFade(TDorvTLSelChanging kind, int pixels, double old, double longest, double Times::*fade) {
    pixels = std::max(pixels, 0);
    const double duration = std::min(parent().pixelsToLen(pixels), longest);
    // While the pointer stays on the pixel of the old fade, its exact duration is kept rather than
    // one rounded to the pixel.
    if (pixels == fadeWidth(old) || duration == old) return;
    KeepDeleted keepDeleted;
    Times wanted = times();
    wanted.*fade = duration;
    negotiate(kind, wanted);
    change_ = kind;
}

void TDorvSelection3::SetFadeEnabled(bool isEnabled) {
    if (isEnabled == hasFades_) return;
    hasFades_ = isEnabled;
    RedrawMe();
}

// Offers the wanted times to the handler, which may alter them, and sets what differs from the old
// ones. Calls from inside the handler skip the question and are set as they are, and only the
// outermost call clears isNegotiating_. The announcements pass the present times, so nothing is
// set unless the handler alters them.
void TDorvSelection3::negotiate(TDorvTLSelChanging kind, const Times& wanted) {
    KeepDeleted keepDeleted;
    const Times old = times();
    Times answer = wanted;
    const bool isNested = std::exchange(isNegotiating_, true);
    if (!isNested && Param)
        callHandler(Param->Events->OnSelectionChanging, Param->Sender, kind, Line(), this, answer.start, answer.end,
                    answer.fadeIn, answer.fadeOut);
    if (!IsDeleted) {
        // The handler may have changed the selection itself.
        if (answer.fadeIn != old.fadeIn) SetFadeIn(answer.fadeIn);
        if (answer.fadeOut != old.fadeOut) SetFadeOut(answer.fadeOut);
        if (answer.start != old.start || answer.end != old.end) SetPos(answer.start, answer.end);
    }
    isNegotiating_ = isNested;
}

void TDorvSelection3::report() {
    // Cleared before the handler runs, so the same change isn't told twice.
    const TDorvTLSelChanging change = std::exchange(change_, selNone);
    if (change == selNone || !Param) return;
    callHandler(Param->Events->OnSelectionChange, Param->Sender, change, Line(), this, start_, end_, fadeIn_, fadeOut_);
}

void TDorvSelection3::BeginExternChange(bool isRightEdge) {
    KeepDeleted keepDeleted;
    // This state is below idle: SetPos then neither asks the handler nor clears change_.
    MouseState = State::changedByLine;
    announce(selBegin);
    forEachEnvelope([&](TDorvEnvelope3& envelope) { envelope.BeginExternChange(isRightEdge); });
    if (!IsDeleted) announce(isRightEdge ? selEnd : selStart);
}

void TDorvSelection3::EndExternChange() {
    KeepDeleted keepDeleted;
    MouseState = State::idle;
    // Must precede selFinish: MouseState is idle, so a SetPos in that handler would clear change_
    // before it was told.
    report();
    forEachEnvelope([](TDorvEnvelope3& envelope) { envelope.EndExternChange(); });
    if (!IsDeleted) announce(selFinish);
}

TDorvEnvelope3* TDorvSelection3::AddEnvelope(TDorvTLEnvelopeType type, double startValue, double endValue) {
    if (!std::isfinite(startValue) || !std::isfinite(endValue)) return nullptr;
    auto envelope = std::make_unique<TDorvEnvelope3>(type, *this);
    TDorvEnvelope3* added = envelope.get();
    if (Param) added->SetBounds(Param->EnvelopeBorderInPixel, Param->TopEnvelopeBorder, Param->BottomEnvelopeBorder);
    added->SetEnabled(isSwitchedOn());
    // In this order the first one comes first also when the selection has no length yet.
    added->AddPoint(length(), type == etConstant ? startValue : endValue);
    added->AddPoint(0, startValue);
    envelopes_.push_back(std::move(envelope));
    SetActiveEnvelopeIndex(GetEnvelopeCount() - 1);
    RedrawMe();
    return added;
}

TDorvEnvelope3* TDorvSelection3::GetEnvelope(int index) const {
    return index >= 0 && index < GetEnvelopeCount() ? envelopes_[static_cast<std::size_t>(index)].get() : nullptr;
}

void TDorvSelection3::DeleteEnvelope(int index) {
    if (!GetEnvelope(index)) return;
    const auto place = envelopes_.begin() + index;
    (*place)->detach();
    // KeepDeleted takes the envelope over, since one of its own methods may still be running when
    // a handler deletes it.
    KeepDeleted::release(std::move(*place));
    envelopes_.erase(place);
    if (index < activeEnvelope_) {
        --activeEnvelope_;
    } else if (index == activeEnvelope_) {
        if (MouseState == State::dragsPoint || MouseState == State::dragsSegment) MouseState = State::idle;
        // Without the −1, SetActiveEnvelopeIndex would take the envelope that has moved into this
        // place for the active one and return. The next one becomes active, or the last: of three,
        // deleting the active 2 leaves min(2, 1) = 1. With none left, −1 stays.
        activeEnvelope_ = -1;
        SetActiveEnvelopeIndex(std::min(index, GetEnvelopeCount() - 1));
    }
    RedrawMe();
}

void TDorvSelection3::ClearEnvelope() {
    while (!envelopes_.empty()) DeleteEnvelope(GetEnvelopeCount() - 1);
}

void TDorvSelection3::SetActiveEnvelopeIndex(int index) {
    if (index == activeEnvelope_ || !GetEnvelope(index)) return;
    if (ActiveEnvelope()) ActiveEnvelope()->SetSelected(false);
    activeEnvelope_ = index;
    ActiveEnvelope()->SetSelected(Selected());
}

TDorvEnvelope3* TDorvSelection3::GetEnvelopeByCoordinate(int x, int y, int& first, int& second) {
    first = second = -1;
    const QPoint point = DrawRect().topLeft() + QPoint(x, y);
    int index = -1;
    const Hit hit = gesture_.hitTest(point, index);
    TDorvEnvelope3* envelope = GetEnvelope(index);
    if (hit == Hit::onEnvelopePoint) {
        first = second = envelope->hitPoint();
    } else if (hit == Hit::onEnvelopeLine) {
        second = envelope->segmentAt(point.x() - ViewRect().x());
        first = second - 1;
    }
    return envelope;
}

// With a view from 10 to 20 that covers pixels 0 to 500, there are 50 pixels per unit. A start of
// 8 lies at −100, ViewRect then begins at 0, and so the origin is −100.
EnvelopeScale TDorvSelection3::envelopeScale() const {
    const ParentQueries& view = parent();
    const double span = view.endView() - view.startView();
    const int left = view.posToPixel(view.startView());
    const double pixelsPerUnit = span > 0 ? (view.posToPixel(view.endView()) - left) / span : 1;
    // The start lies on a whole pixel, so that the picture doesn't change when the view moves; unless that is too far.
    const int start = view.posToPixel(start_);
    const double origin =
        start > -ParentQueries::farthestPixel ? start : left + (start_ - view.startView()) * pixelsPerUnit;
    return {origin - ViewRect().x(), pixelsPerUnit};
}

QRect TDorvSelection3::envelopeRect(const TDorvEnvelope3& envelope) const {
    // Room for the frame, and for the points at the edges. Each envelope has a little more than the one before, so that
    // lines at the same edge can be told apart.
    int margin = 2;
    // Walks from the last envelope to the one asked for. With three of radius 3 the margins are 5
    // for the last, 8 for the middle one and 11 for the first.
    for (auto each = envelopes_.rbegin(); each != envelopes_.rend(); ++each) {
        margin += (*each)->PointRadius();
        if (each->get() == &envelope) break;
    }
    const QRect whole = wholeRect();
    margin = std::min(margin, whole.height() / 4);
    return whole.adjusted(0, margin, 0, -margin);
}

QRect TDorvSelection3::DrawRect() const {
    const int left = parent().posToPixel(start_), right = parent().posToPixel(end_);
    if (!line()) return {left, 0, right - left, 0};
    const int top = line()->TopSelectionOffset();
    return {left, top, right - left, std::max(line()->GetHeight() - top - line()->BottomSelectionOffset(), 0)};
}

int TDorvSelection3::trackWidth() const {
    const int width = parent().posToPixel(parent().endView());
    return Param && Param->Owner ? std::min(width, Param->Owner->width() - Param->HeadWidth) : width;
}

QRect TDorvSelection3::ViewRect() const {
    QRect rect = DrawRect();
    // The right edge is exclusive here and is taken before setLeft changes the width. An x of −30
    // with width 100 and a track of 50 gives x 0 and width 50.
    const int right = std::min(rect.x() + rect.width(), trackWidth());
    rect.setLeft(std::max(rect.x(), 0));
    rect.setWidth(std::max(right - rect.x(), 0));
    return rect;
}

void TDorvSelection3::SetDrawRect(const QRect& rect) {
    const QRect old = DrawRect();
    const int right = rect.x() + rect.width();
    // An edge that stays keeps its exact time instead of one rounded to its pixel.
    SetPos(rect.x() != old.x() ? parent().pixelToPos(rect.x()) : start_,
           right != old.x() + old.width() ? parent().pixelToPos(right) : end_);
}

QRect TDorvSelection3::GetItemRect() const {
    if (!line() || !Param) return DrawRect();
    return DrawRect().translated(Param->HeadWidth, line()->DrawRect().y() + (Param->Owner ? Param->Owner->y() : 0));
}

QRect TDorvSelection3::GetRectForPaint() const {
    return line() && Param ? ViewRect().translated(Param->HeadWidth - line()->XOffset(), 0) : ViewRect();
}

bool TDorvSelection3::IsVisible() const {
    // Draw and what it calls use Param unchecked and rely on this test.
    if (!Visible() || !Param || (line() && !line()->IsVisible())) return false;
    const QRect rect = DrawRect();
    return rect.x() + std::max(rect.width(), 1) > 0 && rect.x() <= trackWidth();
}

void TDorvSelection3::SetSelected(bool isSelected) {
    if (isSelected == Selected() || (isSelected && !Enabled())) return;
    if (ActiveEnvelope()) ActiveEnvelope()->SetSelected(isSelected);
    TDorvDrawItem3::SetSelected(isSelected);
}

void TDorvSelection3::SetEnabled(bool isEnabled) {
    TDorvDrawItem3::SetEnabled(isEnabled);
    for (const auto& envelope : envelopes_) envelope->SetEnabled(isEnabled);
}

int TDorvSelection3::HitTest(const QPoint& point, TDorvDrawItem3*) {
    int envelope;
    return gesture_.hitTest(point, envelope);
}

int TDorvSelection3::MouseDown(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) {
    return gesture_.press(button, modifiers, {x, y});
}

int TDorvSelection3::MouseMove(Qt::KeyboardModifiers, int x, int y, bool& accept) {
    KeepDeleted keepDeleted;
    gesture_.move({x, y});
    accept = CursorAccept;
    return 0;
}

int TDorvSelection3::MouseUp(Qt::MouseButton, Qt::KeyboardModifiers, int, int) {
    gesture_.release();
    return 0;
}

bool TDorvSelection3::DblClick(const QPoint& point) { return gesture_.doubleClick(point); }

void TDorvSelection3::Draw(QPainter& painter) {
    if (!IsVisible()) return;
    const QSize size = DrawRect().size();
    if (std::min(size.width(), size.height()) < leastPictureSide && !Param->Events->OnBeginDraw &&
        !Param->Events->OnEndDraw)
        return drawBar(painter);
    const Look look{wholeRect(), fadeWidth(fadeIn_), fadeWidth(fadeOut_), envelopeScale().pixelsPerUnit, GetFont()};
    // The look's rectangle counts from the visible corner, so scrolling a selection that stays
    // fully in view leaves the look alike and asks for no redraw.
    if (!look.isLike(look_)) SetNeedRedraw();
    look_ = look;
    TDorvDrawItem3::Draw(painter);
}

void TDorvSelection3::dropPicture() {
    if (!hasPicture()) return;
    TDorvDrawItem3::dropPicture();
    for (const auto& envelope : envelopes_) envelope->dropSamples();
}

bool TDorvSelection3::Look::isLike(const Look& other) const {
    // The scale is computed anew from the view's ends and may differ in its last digits after
    // scrolling, so the comparison is relative: at 50 pixels per unit, a difference of 5e-8 still
    // counts as the same.
    return whole == other.whole && fadeIn == other.fadeIn && fadeOut == other.fadeOut && font == other.font &&
           std::abs(pixelsPerUnit - other.pixelsPerUnit) <= 1e-9 * pixelsPerUnit;
}

void TDorvSelection3::drawBar(QPainter& painter) {
    if (length() <= 0) return;
    dropPicture();
    QRect bar = GetRectForPaint();
    bar.setWidth(std::max(bar.width(), 1));
    painter.fillRect(bar, fadeColor());
}

QColor TDorvSelection3::fadeColor() const {
    const auto* skin = skinEntry<TDorvSelectionSkinData>();
    if (!skin) return QGuiApplication::palette().color(QPalette::Dark);
    if (!Enabled()) return skin->DisabledFadeColor;
    return Selected() ? skin->SelectFadeColor : skin->FadeColor;
}

void TDorvSelection3::DrawItem(QPainter& painter, const QRect& rect) {
    if (!DefaultDraw()) return;
    // Edges outside the view lie outside the picture.
    constexpr int beyond = 16;
    // A long selection isn't drawn at its full width: a whole from −5000 to 3000 in a rect from 0
    // to 500 gives −16 to 516, whose side edges are out of sight.
    const QRect surface = wholeRect().intersected(rect.adjusted(-beyond, 0, beyond, 0));
    QColor textColor;
    if (const auto* skin = skinEntry<TDorvSelectionSkinData>()) {
        const QRect& state = !Enabled() ? skin->DisabledRect : Selected() ? skin->ActivedRect : skin->SkinRect;
        const QRect& source = state.isEmpty() ? skin->SkinRect : state;
        if (source.isEmpty()) return;
        drawSkinPiece(painter, *Param->SkinData, *skin, surface, source, skin->ClRect);
        textColor = Enabled() ? skin->TextColor : skin->DisabledTextColor;
    } else {
        const QPalette palette = QGuiApplication::palette();
        const QColor face = palette.color(QPalette::Button);
        controls::drawSurface(painter, surface, 0, Enabled() && Selected() ? util::ColorChannelsChange(face, 30) : face,
                              palette.color(QPalette::Dark));
        textColor = palette.color(Enabled() ? QPalette::Active : QPalette::Disabled, QPalette::ButtonText);
    }
    if (!Caption().isEmpty()) {
        const QRect area = rect.adjusted(4, 2, -4, -2);
        const QString text = DorvUTILS::ClipString(Caption(), painter.fontMetrics(), area.width());
        painter.setPen(textColor);
        // A caption that fits uncut is drawn at widths below leastTextWidth too.
        if (painter.fontMetrics().horizontalAdvance(text) <= area.width() &&
            (area.width() >= leastTextWidth || text == Caption()))
            util::DrawAlignText(painter, text, area, painter.font(), TLTextAlign());
    }
    DrawInternalArea(painter, rect);
}

void TDorvSelection3::DrawInternalArea(QPainter& painter, const QRect& rect) {
    if (!hasFades_) return;
    const QRect whole = wholeRect();
    const int fadeIn = whole.x() + fadeWidth(fadeIn_), fadeOut = whole.x() + whole.width() - fadeWidth(fadeOut_) - 1;
    for (const int x : {fadeIn, fadeOut}) {
        // A fade of zero falls on the frame and gets no line. With 100 pixels from 0 and fades of
        // 20 and 10, the lines are at 20 and 89.
        if (x == whole.x() || x == whole.x() + whole.width() - 1) continue;
        drawVerticalLine(painter, x, rect.y(), rect.y() + rect.height(), 0, fadeColor());
    }
}

// Later envelopes are painted over earlier ones.
void TDorvSelection3::DrawAfterEvent(QPainter& painter) {
    for (const auto& envelope : envelopes_) envelope->Draw(painter);
}

}  // namespace folioport::mediacontrols
