#pragma once

#include <memory>

#include "app/itemview/container/UcpItemStateFlags.h"
#include "app/itemview/painting/UcpSkinPainter.h"
#include "app/itemview/subcontrols/UcpScMouseEventDescription.h"
#include "app/itemview/subcontrols/UcpSubControl.h"
#include "app/itemview/views/TAlignment.h"

namespace folioport::itemview {

class UcpGraphicContainer;

/// A push button with an icon and a caption, either of which may be missing. Its events are
/// UcpScMouseEventDescriptions.
class UcpScButton : public UcpSubControl {
public:
    static constexpr const char* DefaultSkinPrefix = "DefaultButton";

    UcpScButton();

    // None of the setters repaints.

    /// A disabled button doesn't click.
    bool Enabled() const { return enabled_; }
    void SetEnabled(bool enabled) { enabled_ = enabled; }
    const QString& Caption() const { return caption_; }
    void SetCaption(const QString& caption) { caption_ = caption; }
    /// Between icon and caption.
    int Spacing() const { return spacing_; }
    void SetSpacing(int spacing) { spacing_ = spacing; }
    TAlignment Alignment() const { return alignment_; }
    void SetAlignment(TAlignment alignment) { alignment_ = alignment; }
    const std::shared_ptr<UcpGraphicContainer>& GraphicContainer() const { return graphicContainer_; }
    void SetGraphicContainer(std::shared_ptr<UcpGraphicContainer> picture) { graphicContainer_ = std::move(picture); }
    /// An icon of the skin, for a button without a picture of its own.
    const QString& IconName() const { return iconName_; }
    void SetIconName(const QString& name) { iconName_ = name; }

    void Draw(UcpDrawDescriptor* descriptor) override;

    void MouseDown(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) override;
    void MouseMove(Qt::KeyboardModifiers modifiers, int x, int y) override;
    void MouseUp(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) override;
    void MouseClick(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) override;
    void MouseDblClick(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) override;
    void MouseEnter(int x, int y) override;
    void MouseLeave() override;
    void UpdateSkinData() override;

protected:
    /// `content` gets what the background leaves for icon and caption.
    virtual void DrawBackground(UcpDrawDescriptor* descriptor, UcpStateFlags state, QRect& content);
    virtual void DrawContent(UcpDrawDescriptor* descriptor, UcpStateFlags state);

private:
    void raise(UcpScMouseEventDescription::Kind kind, Qt::MouseButton button = Qt::LeftButton,
               Qt::KeyboardModifiers modifiers = {}, int x = -1, int y = -1);

    bool enabled_ = true;
    QString caption_;
    int spacing_ = 3;
    TAlignment alignment_ = TAlignment::taCenter;
    std::shared_ptr<UcpGraphicContainer> graphicContainer_;
    QString iconName_;
    UcpSkinPainter backgroundPainter_, iconPainter_;
};

}  // namespace folioport::itemview
