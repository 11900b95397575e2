/*
 * Exercises a list collection through the notices it raises: where items enter, leave and move,
 * when an item's look changes, and who destroys what. ChangeLog hooks a collection's
 * OnCollectionChange and turns notices into text, so a test acts on the list, takes the text and
 * compares it with the expected sequence. Indices are checked as well, since a notice can be right
 * while an item's own index is stale. Several tests destroy items while the list, a group or a
 * shared picture still refers to them, and check that those references go too.
 */
#include <memory>
#include <string>

#include <gtest/gtest.h>

#include "app/itemview/container/UcpContainer.h"
#include "app/itemview/groups/UcpStandardGroup.h"
#include "app/itemview/groups/UcpStandardGroups.h"
#include "app/itemview/model/UcpCollectionEventDesc.h"
#include "app/itemview/model/UcpItemChangeEventDesc.h"
#include "app/itemview/model/UcpSelectedItems.h"
#include "app/itemview/model/UcpStandardListCollection.h"
#include "app/itemview/model/UcpStandardListItem.h"

namespace folioport::itemview {

namespace {

/// Writes the changes of a collection down as "old>new ", and those of an item as its caption.
class ChangeLog {
public:
    // Occupies the collection's single OnCollectionChange slot, so a test that assigns its own
    // handler afterwards silences the log. A notice of neither type leaves no trace in the text.
    explicit ChangeLog(UcpCollection& collection) {
        collection.OnCollectionChange = [this](UcpCollection*, const UcpEventDescription* description) {
            if (const auto* change = dynamic_cast<const UcpCollectionEventDesc*>(description))
                text_ += std::to_string(change->OldIndex) + ">" + std::to_string(change->NewIndex) + " ";
            // The cast result is used unchecked, so a logged collection must hold
            // UcpStandardListItem objects.
            if (const auto* change = dynamic_cast<const UcpItemChangeEventDesc*>(description))
                text_ += dynamic_cast<UcpStandardListItem*>(change->Item)->Caption().toStdString() + " ";
        };
    }
    // Empties the log as it returns it, so an expectation covers just what happened since the
    // previous take().
    std::string take() { return std::exchange(text_, {}); }

private:
    std::string text_;
};

}  // namespace

TEST(Collection, TellsWhereItemsComeGoAndMove) {
    UcpStandardListCollection list;
    ChangeLog log(list);
    UcpStandardListItem a("a"), b("b"), c("c");
    EXPECT_EQ(list.Add(&a), 0);
    EXPECT_EQ(list.Add(&a), -1);
    // With one item present, 2 lies beyond the end and is refused without a notice, while 1
    // appends. Inserting c at 0 then gives the order c, a, b. The refused second Add of a is
    // silent too, which leaves three entries in the log.
    list.Insert(2, &b);
    list.Insert(1, &b);
    list.Insert(0, &c);
    EXPECT_EQ(log.take(), "-1>0 -1>1 -1>0 ");
    EXPECT_EQ(b.GetIndex(), 2);
    EXPECT_EQ(list.GetNextItem(&c), &a);
    EXPECT_EQ(list.GetNextItem(&b), nullptr);

    // Target 3 is out of range for three items and changes nothing. Moving 0 to 2 gives a, b, c,
    // so Extract(1) takes b. Clear then removes a and c from the front, which is why both are
    // logged as leaving index 0.
    list.Move(0, 3);
    list.Move(0, 2);
    EXPECT_EQ(list.Extract(1), &b);
    EXPECT_EQ(b.GetIndex(), -1);
    list.Clear();
    EXPECT_EQ(log.take(), "0>2 1>-1 0>-1 0>-1 ");
    // An extracted item is free again and can join the same list.
    EXPECT_EQ(list.Add(&b), 0);
}

TEST(Collection, KnowsWhereItemsAreAfterManyChanges) {
    UcpStandardListCollection list;
    list.SetAllowItemsDestroying(true);
    for (int i = 0; i < 300; ++i) list.Add(new UcpStandardListItem);
    // Insertions and deletions in the middle shift everything behind them. The last of the first
    // 300 items ends at 299 + 100 - 70 = 329, and asking each item for its index shows whether
    // stored positions kept up.
    for (int i = 0; i < 100; ++i) list.Insert(200, new UcpStandardListItem);
    for (int i = 0; i < 70; ++i) list.Delete(100);
    for (int i = 0; i < list.GetCount(); ++i) ASSERT_EQ(list.GetItem(i)->GetIndex(), i);
}

TEST(Collection, BracketsUpdatesOnce) {
    struct Listener : UcpSelectedItems {
        using UcpSelectedItems::UcpSelectedItems;
        void OnCollectionBeginUpdate() override { calls += "begin "; }
        void OnCollectionEndUpdate() override { calls += "end "; }
        std::string calls;
    };
    struct List : UcpStandardListCollection {
        // The listener is found below only if the selection is made after construction, because a
        // base constructor would not reach this override.
        std::unique_ptr<UcpSelectedItems> CreateSelectedItems() override { return std::make_unique<Listener>(this); }
    } list;
    auto* listener = dynamic_cast<Listener*>(list.GetSelectedItems());
    // An end without a begin must be ignored. If it were counted, the next BeginUpdate would not
    // open a bracket.
    list.EndUpdate();
    list.BeginUpdate();
    UcpStandardListItem item;
    // Add and Clear run inside the open bracket, so they must not announce one of their own. The
    // log stays at a single "begin " until the matching end, and the surplus EndUpdate after that
    // is silent.
    list.Add(&item);
    list.Clear();
    EXPECT_EQ(listener->calls, "begin ");
    list.EndUpdate();
    list.EndUpdate();
    EXPECT_EQ(listener->calls, "begin end ");
    EXPECT_FALSE(list.IsCollectionUpdating());
}

TEST(Collection, LosesItemsThatDie) {
    UcpStandardListCollection list;
    UcpStandardGroup group;
    ChangeLog log(list);
    UcpStandardListItem first;
    auto item = std::make_unique<UcpStandardListItem>();
    list.Add(&first);
    list.Add(item.get());
    // Also one that stands in a group twice.
    for (UcpItem* member : std::initializer_list<UcpItem*>{item.get(), &first, item.get()}) group.Add(member);
    // A weak reference that expires with the item, so the test can see the death without touching
    // freed memory.
    const auto guard = item->guard();
    log.take();
    item.reset();
    EXPECT_TRUE(guard.expired());
    // The death is told once, with the index the item had, although the item also stood in the
    // group twice. Both group entries go, leaving the one for first.
    EXPECT_EQ(log.take(), "1>-1 ");
    EXPECT_EQ(list.GetCount(), 1);
    EXPECT_EQ(group.GetItemsCount(), 1);
}

TEST(Collection, DestroysTheItemsThatItOwns) {
    const auto owned = [] { return new UcpStandardListItem; };
    std::weak_ptr<void> deleted, extracted, atEnd;
    // Declared outside the block, so the extracted item outlives the list that once owned it.
    std::unique_ptr<UcpItem> kept;
    {
        UcpStandardListCollection list;
        list.SetAllowItemsDestroying(true);
        for (std::weak_ptr<void>* guard : {&deleted, &extracted, &atEnd})
            *guard = list.GetItem(list.Add(owned()))->guard();
        list.Delete(0);
        EXPECT_TRUE(deleted.expired());
        // Extract hands the item over instead of destroying it, so the caller has to own it from
        // here on.
        kept.reset(list.Extract(0));
        // Set only now, since the Delete and Extract above may still notify. The one item left is
        // destroyed with the list at the end of the block.
        list.OnCollectionChange = [](auto...) { ADD_FAILURE() << "a dying collection is silent"; };
    }
    EXPECT_FALSE(extracted.expired());
    EXPECT_TRUE(atEnd.expired());
}

TEST(Item, TellsWhenItLooksDifferent) {
    UcpStandardListCollection list;
    auto first = std::make_unique<UcpStandardListItem>("first");
    UcpStandardListItem second("second");
    list.Add(first.get());
    list.Add(&second);
    ChangeLog log(list);
    // Setting the same caption again or changing the hint raises nothing; new sub-items do.
    second.SetCaption("second");
    second.SetHint("hint");
    EXPECT_EQ(log.take(), "");
    second.SetSubItems({"size"});
    EXPECT_EQ(log.take(), "second ");

    // A shared picture is replaced after one of its owners has gone.
    const auto picture = std::make_shared<UcpBitmapContainer>();
    first->SetGraphicContainer(picture);
    second.SetGraphicContainer(picture);
    first.reset();
    log.take();
    picture->SetGraphic(QImage(2, 3, QImage::Format_RGB32));
    EXPECT_EQ(log.take(), "second ");
    EXPECT_EQ(second.GraphicContainer()->GetGraphic().size(), QSize(2, 3));
    // Letting go of the picture must also end the item's interest in it, so the later change of
    // the picture goes unheard.
    second.SetGraphicContainer(nullptr);
    log.take();
    picture->SetGraphic({});
    EXPECT_EQ(log.take(), "");
}

TEST(Item, MayGoWhileAnotherIsToldOfItsPicture) {
    UcpStandardListCollection list;
    list.SetAllowItemsDestroying(true);
    auto owner = std::make_shared<UcpBitmapContainer>();
    UcpBitmapContainer* picture = owner.get();
    for (const char* name : {"a", "b", "c", "d"}) {
        auto* item = new UcpStandardListItem(name);
        item->SetGraphicContainer(owner);
        list.Add(item);
    }
    // From here the items alone keep the picture alive. The Clear in the handler therefore drops
    // its last owner while SetGraphic is still running, and the raw pointer must not be used after
    // that call.
    owner.reset();
    std::string told;
    list.OnCollectionChange = [&](UcpCollection*, const UcpEventDescription* description) {
        const auto* change = dynamic_cast<const UcpItemChangeEventDesc*>(description);
        if (!change) return;
        told += static_cast<UcpStandardListItem*>(change->Item)->Caption().toStdString();
        // On "a" the handler deletes index 1, which is b, so c is told next. Then Clear destroys c
        // and d along with a, and d is not told: "ac". Notices raised by the deletions themselves
        // return early, as they are not item changes.
        told == "a" ? list.Delete(1) : list.Clear();
    };
    picture->SetGraphic(QImage(1, 1, QImage::Format_RGB32));
    EXPECT_EQ(told, "ac");
}

}  // namespace folioport::itemview
