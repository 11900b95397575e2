#pragma once

#include <QString>
#include <QStringList>
#include <memory>

#include "app/itemview/model/UcpGraphicContainer.h"
#include "app/itemview/model/UcpItem.h"

namespace folioport::itemview {

/// An item with a caption, further texts for the columns after the first, and a picture.
class UcpStandardListItem : public UcpItem {
public:
    explicit UcpStandardListItem(const QString& caption = {});
    ~UcpStandardListItem() override;

    const QString& Caption() const { return caption_; }
    void SetCaption(const QString& caption);
    const QStringList& SubItems() const { return subItems_; }
    void SetSubItems(const QStringList& subItems);
    /// Null without a picture.
    std::shared_ptr<UcpGraphicContainer> GraphicContainer() const;
    void SetGraphicContainer(std::shared_ptr<UcpGraphicContainer> container);
    virtual QString GetHint() const { return hint_; }
    virtual void SetHint(const QString& hint) { hint_ = hint; }

private:
    struct Picture;

    QString caption_;
    QStringList subItems_;
    QString hint_;
    std::unique_ptr<Picture> picture_;
};

}  // namespace folioport::itemview
