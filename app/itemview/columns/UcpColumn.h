/*
 * Keeps the settings of one table column and reports their changes to the list that owns it. The
 * setters go through set(), which compares, stores and then calls ColumnChanged with the column's
 * index and the kind of change. A column without an owner works too, but its notices end there.
 */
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
    // The owner lists its columns by address, so a copy would name an owner that doesn't know it.
    UcpColumn(const UcpColumn&) = delete;
    UcpColumn& operator=(const UcpColumn&) = delete;

    UcpColumns* Owner() const { return owner_; }
    int GetIndex() const;

    int Width() const { return width_; }
    /// At least the owner's MinColumnWidth; less than 1 is ignored.
    void SetWidth(int width);
    const QString& Caption() const { return caption_; }
    void SetCaption(const QString& caption) { set(caption_, caption, UcpChangeKind::ColumnCaption); }
    TAlignment Alignment() const { return alignment_; }
    void SetAlignment(TAlignment alignment) { set(alignment_, alignment, UcpChangeKind::ColumnAlignment); }
    /// The distance of a text from the edge that it is aligned to.
    int Margin() const { return margin_; }
    void SetMargin(int margin) { set(margin_, margin, UcpChangeKind::ColumnMargin); }
    bool Visible() const { return visible_; }
    void SetVisible(bool visible) { set(visible_, visible, UcpChangeKind::ColumnVisible); }
    /// Shown over the column's header.
    const QString& Hint() const { return hint_; }
    // Sends no notice, since nothing that is drawn depends on it.
    void SetHint(const QString& hint) { hint_ = hint; }

protected:
    virtual void ColumnChanged(const UcpEventDescription* description);

private:
    friend class UcpColumns;

    template <class Value>
    void set(Value& member, const Value& value, UcpChangeKind kind) {
        if (member == value) return;
        // Stored before the notice goes out, so that those who hear it read the new value.
        member = value;
        const UcpColumnChangeEventDesc description(GetIndex(), kind);
        ColumnChanged(&description);
    }

    // Set and cleared by UcpColumns alone; null while the column is in no list.
    UcpColumns* owner_ = nullptr;
    // Insert raises it if the owner's minimum is greater.
    int width_ = 50;
    QString caption_;
    TAlignment alignment_ = TAlignment::taLeftJustify;
    int margin_ = 0;
    bool visible_ = true;
    QString hint_;
};

}  // namespace folioport::itemview
