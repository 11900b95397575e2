#pragma once

#include <QString>

#include "app/itemview/columns/UcpColumnChangeEventDesc.h"
#include "app/itemview/views/TAlignment.h"

namespace folioport::itemview {

class UcpColumns;

/// One column of a table.
class UcpColumn {
public:
    explicit UcpColumn(const QString& caption = {}) : caption_(caption) {}
    virtual ~UcpColumn();
    UcpColumn(const UcpColumn&) = delete;
    UcpColumn& operator=(const UcpColumn&) = delete;

    /// Shown over the column's header.
    QString Hint;

    UcpColumns* Owner() const { return owner_; }
    virtual void SetOwner(UcpColumns* owner);
    virtual int GetIndex() const;

    int Width() const { return width_; }
    /// At least the owner's MinColumnWidth.
    virtual void SetWidth(int width);
    const QString& Caption() const { return caption_; }
    virtual void SetCaption(const QString& caption);
    TAlignment Alignment() const { return alignment_; }
    virtual void SetAlignment(TAlignment alignment);
    /// The distance of a text from the edge that it is aligned to.
    int Margin() const { return margin_; }
    virtual void SetMargin(int margin);
    bool Visible() const { return visible_; }
    virtual void SetVisible(bool visible);

protected:
    virtual void ColumnChanged(const UcpEventDescription* description);

private:
    template <class Value>
    void set(Value& member, const Value& value, UcpChangeKind kind);

    UcpColumns* owner_ = nullptr;
    int width_ = 50;
    QString caption_;
    TAlignment alignment_ = TAlignment::taLeftJustify;
    int margin_ = 0;
    bool visible_ = true;
};

}  // namespace folioport::itemview
