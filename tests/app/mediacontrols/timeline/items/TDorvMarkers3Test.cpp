/*
 * Checks that a list of markers keeps the order its caller gives it and reports changes through
 * one handler. A change to a marker passes that marker to the handler, and a change to the list
 * itself passes null. The values() helper reads the markers by index, so the order can be compared
 * as a whole.
 */
#include <limits>

#include <gtest/gtest.h>

#include "app/mediacontrols/timeline/items/TDorvMarkers3.h"

namespace folioport::mediacontrols {

namespace {

std::vector<double> values(const TDorvMarkers3& markers) {
    std::vector<double> result;
    for (int index = 0; index < markers.Count(); ++index) result.push_back(markers.GetMarker(index)->Value());
    return result;
}

}  // namespace

TEST(TDorvMarkers3, KeepsTheCallersOrder) {
    TDorvMarkers3 markers;
    for (double value : {30, 10, 20}) markers.AddMarker(value);
    // Index 2 is the last of three, yet 1 lands behind 20 and not before it.
    markers.InsertMarker(2, 1);
    EXPECT_EQ(values(markers), (std::vector<double>{30, 10, 20, 1})) << "the last index appends";
    TDorvMarker3* second = markers.InsertMarker(1, 2);
    EXPECT_EQ(values(markers), (std::vector<double>{30, 2, 10, 20, 1}));
    EXPECT_EQ(markers.IndexOf(second), 1);
    // The target is the index after removal: 2 leaves index 1 and ends at index 3.
    markers.Move(1, 3);
    EXPECT_EQ(values(markers), (std::vector<double>{30, 10, 20, 2, 1}));
    markers.Move(4, 0);
    EXPECT_EQ(values(markers), (std::vector<double>{1, 30, 10, 20, 2}));
    // With five markers the valid indexes are 0 to 4, so these three calls change nothing.
    markers.DeleteMarker(5);
    markers.DeleteMarker(-1);
    markers.Move(0, 5);
    EXPECT_FALSE(markers.AddMarker(std::numeric_limits<double>::quiet_NaN()));
    EXPECT_EQ(markers.Count(), 5);
}

TEST(TDorvMarkers3, TellsOfChanges) {
    TDorvMarkers3 markers;
    TDorvMarker3* early = markers.AddMarker(1);
    std::vector<TDorvMarker3*> told;
    markers.SetOnChange([&](TDorvMarker3* marker) { told.push_back(marker); });

    early->SetValue(1);
    early->Hint = "hint";
    EXPECT_TRUE(told.empty());
    early->SetValue(2);
    early->SetCaption("caption");
    early->SetFullDraw(true);
    early->SetVisible(false);
    EXPECT_EQ(told, std::vector(4, early));

    told.clear();
    // Accepted although the list holds one marker. Setting it again is silent, so the second null
    // comes from the deletion.
    markers.SetActivedMarker(5);
    markers.SetActivedMarker(5);
    EXPECT_EQ(markers.ActivedMarker(), 5);
    markers.DeleteMarker(0);
    EXPECT_EQ(told, std::vector<TDorvMarker3*>(2, nullptr));
}

TEST(TDorvMarkers3, AHandlerMayDeleteTheMarkerThatItIsToldOf) {
    TDorvMarkers3 markers;
    TDorvMarker3* marker = markers.AddMarker(1);
    double told = 0;
    markers.SetOnChange([&](TDorvMarker3* changed) {
        // The deletion below calls this handler again, with null.
        if (!changed) return;
        markers.DeleteMarker(markers.IndexOf(changed));
        // The deleted marker must stay readable until the handler returns.
        told = changed->Value();
    });
    marker->SetValue(2);
    EXPECT_EQ(told, 2);
    EXPECT_EQ(markers.Count(), 0);
}

}  // namespace folioport::mediacontrols
