/*
 * Checks a list of text presets: how it loads and saves them, how its items follow changes, and
 * what the previews look like. Tests write XML into a temporary folder or build a TextPreset by
 * hand, then compare captions, settings or the number of pixels of a colour. The list renders
 * through CountingTransforms, so the last command can be read from the log. Loading fills the
 * categories only; the items appear with Fill, or when a preset is added.
 */
#include <QLocale>
#include <fstream>

#include "app/mediacontrols/lists/texts/TTextListView.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/files/files.h"
#include "tests/CommaLocale.h"
#include "tests/FullDisk.h"
#include "tests/app/mediacontrols/lists/CountingTransforms.h"
#include "tests/app/mediacontrols/lists/ListWindow.h"
#include "tests/outputOf.h"

namespace folioport::mediacontrols {
namespace {

using TextListView::TextPreset;

class TextList : public testing::Test {
protected:
    TextList() {
        images.Add(filled(Qt::white, {160, 120}));
        list.view->SetLargeImages(&images);
        list.view->SetShowTextSize(0.8);
    }

    void use(const std::string& name, const std::string& text) {
        // The temporary stream closes at the end of the statement, so the file is complete before
        // anything loads it.
        std::ofstream(folder.path() / name) << text;
        list.view->SetLoadPresetPath(QString::fromStdString(folder.path() / name));
    }
    void saveAs(const std::string& name) { list.view->SetSavePresetPath(QString::fromStdString(folder.path() / name)); }
    QStringList captions() const {
        QStringList captions;
        for (int index = 0; index < list.view->GetCount(); ++index) captions += list.view->GetItem(index)->Caption();
        return captions;
    }
    QImage preview(int index) { return static_cast<TTextListItem*>(list.view->GetItem(index))->Image(); }
    /// How many pixels of a preview have the colour.
    int count(const QColor& color, int index = 0) {
        int count = 0;
        const QImage picture = preview(index);
        for (int y = 0; y < picture.height(); ++y)
            for (int x = 0; x < picture.width(); ++x) count += picture.pixelColor(x, y) == color;
        return count;
    }

    const TemporaryFolder folder{{}};
    // The list's renderer writes to this log, so it is declared first and outlives the list.
    CountingTransforms::Log log;
    ImageList images;
    ListWindow<TTextListView> list{std::make_unique<CountingTransforms>(log)};
};

/// A text without shadow and edge, in red.
TextPreset plain() {
    TextPreset preset{"Plain", {}};
    // Colours keep red in the lowest byte: 0x0000FF is red, 0x00FF00 green and 0xFF0000 blue.
    preset.settings.brush.color1 = 0x0000FF;
    preset.settings.shadow.isVisible = preset.settings.edge.isVisible = false;
    return preset;
}

TEST_F(TextList, SavesAndLoadsInAnyLocale) {
    // Both the C locale and Qt's default would write 0.125 as "0,125". The file and the command
    // must not follow them.
    const CommaLocale locale;
    QLocale::setDefault(QLocale(QLocale::German));
    // Quotes, an ampersand and a letter beyond ASCII have to survive the escaping in XML.
    TextPreset preset{"\"Q\" & я", {}};
    preset.settings.font = {"A<b", 12.7, 0, 2, true, false, true, false};
    preset.settings.brush.texturePath = "a/ü.png";
    preset.settings.edge.distance = 0.125;
    preset.settings.animation = {3, 4, 0.25, 0.5};
    list.view->SetScaleSource(1.5);
    EXPECT_TRUE(list.view->AddPreset(-1, preset));
    EXPECT_EQ(preview(0).size(), QSize(160, 120));
    // The folder "new" doesn't exist yet, so Save has to create it.
    saveAs("new/presets.xml");
    EXPECT_TRUE(list.view->Save());
    list.view->SetLoadPresetPath(list.view->SavePresetPath());
    EXPECT_TRUE(list.view->Load());
    QLocale::setDefault(QLocale::c());

    EXPECT_EQ(list.view->GetCount(), 0);
    EXPECT_EQ(list.view->GetCategoryName(0), "Untitled");
    EXPECT_TRUE(list.view->IsCustomCategory(0));
    EXPECT_EQ(list.view->GetEffectName(0, 0), preset.name);
    EXPECT_EQ(list.view->GetEffectInfo(0, 0), preset.settings);
    std::ofstream(folder.path() / "command.xml") << log.command;
    // xmllint prints nothing if both files are well-formed.
    EXPECT_EQ(outputOf("cd '" + folder.path().string() + "' && xmllint --noout new/presets.xml command.xml"), "");
    // The picture of 160 by 120 times the scale of 1.5.
    EXPECT_NE(log.command.find(R"(<ImageTransform-TransformResize width="240" height="180" type="1" />)"),
              std::string::npos);
    // Comes last, so that everything above is checked even where only Qt's locale could be
    // changed.
    if (!locale.isSet()) GTEST_SKIP() << "no locale with a decimal comma: " << locale.reason();
}

TEST_F(TextList, ReadsOnlyWhatMakesSense) {
    // "x", "1e999", which is too large for a double, and "0,5" are no usable numbers, so these
    // settings keep their defaults. The valid ones beside them still count.
    use("presets.xml", R"(<any>text<!-- no --><category type="1"><item name="a"><!-- no --><font size="x" bold="1"/>
        <shadow distancex="1e999" distancey="0,5"/><edge dist="0.5"/><animation startid="7"/></item></category>
        <category name="Rest" type="?"><item/></category></any>)");
    for (const ViewType kind : {viewGeneral, viewDrawOnly, viewAnimationOnly}) {
        // The style decides what is read: viewAnimationOnly leaves out the font and the edge,
        // viewDrawOnly the animation. Each Load replaces the last, so two categories remain after
        // three rounds.
        list.view->SetTextViewStyle(kind);
        ASSERT_TRUE(list.view->Load());
        Text::Settings expected;
        if (kind != viewAnimationOnly) {
            expected.font.isBold = true;
            expected.edge.distance = 0.5;
        }
        if (kind != viewDrawOnly) expected.animation.startId = 7;
        EXPECT_EQ(list.view->GetEffectInfo(0, 0), expected) << kind;
    }
    EXPECT_EQ(list.view->GetCategoriesCount(), 2);
    EXPECT_EQ(list.view->GetCategoryName(0), QString());
    EXPECT_TRUE(list.view->IsCustomCategory(0));
    EXPECT_FALSE(list.view->IsCustomCategory(1));
    // Category -1 counts the effects of both categories, 1 + 1. Category 2 is past the end and
    // gives -1.
    EXPECT_EQ(list.view->GetEffectsCount(-1), 2);
    EXPECT_EQ(list.view->GetEffectsCount(2), -1);
    EXPECT_EQ(list.view->GetEffectName(-1, 2), QString());
}

TEST_F(TextList, KeepsAFileThatItCannotReadOrWrite) {
    // Neither the category nor the root is closed, so nothing of it may be loaded. Saving to the
    // same path is refused afterwards, even with a new preset, as it would replace work that the
    // list never read.
    const std::string half = "<textpresets><category name='My work'><item name='a'/>";
    use("presets.xml", half);
    saveAs("presets.xml");
    EXPECT_FALSE(list.view->Load());
    EXPECT_EQ(list.view->GetCategoriesCount(), 0);
    EXPECT_TRUE(list.view->AddPreset(-1, plain()));
    EXPECT_FALSE(list.view->Save());
    EXPECT_EQ(readFile(folder.path() / "presets.xml"), half);

    saveAs("other.xml");
    EXPECT_TRUE(list.view->Save());
    const std::string whole = readFile(folder.path() / "other.xml");
    list.view->AddPreset(-1, plain());
    {
        const FullDisk disk(100);
        EXPECT_FALSE(list.view->Save());
    }
    // A save that fails part of the way must leave the former content, which writing straight into
    // the file couldn't ensure.
    EXPECT_EQ(readFile(folder.path() / "other.xml"), whole);
    for (const char* nowhere : {"", "presets.xml", "/proc/none/presets.xml"}) {
        list.view->SetSavePresetPath(nowhere);
        EXPECT_FALSE(list.view->Save()) << nowhere;
    }
}

TEST_F(TextList, ChangesItemsWithTheirPresets) {
    use("presets.xml", R"(<p><c name="A"><i name="a1"/><i name="a2"/></c><c name="B" type="1"><i name="b1"/></c></p>)");
    ASSERT_TRUE(list.view->Load());
    // With category -1 the preset goes to "B", the custom one, behind b1.
    EXPECT_TRUE(list.view->AddPreset(-1, {"b2", {}}));  // the list is still empty
    // Here -1 makes the index count through all categories, so 0 is a1. The list shows just b2 and
    // stays as it is.
    EXPECT_TRUE(list.view->DeletePreset(-1, 0));
    EXPECT_EQ(captions(), QStringList({"b2"}));
    list.view->Fill(-1);
    EXPECT_EQ(captions(), QStringList({"a2", "b1", "b2"}));
    EXPECT_TRUE(list.view->AddPreset(0, {"a3", {}}));
    EXPECT_EQ(list.view->currentIndex().row(), 1);
    // The presets are now a2, a3, b1, b2, so index 2 is b1. Its item keeps the old caption until
    // the next Fill.
    EXPECT_TRUE(list.view->RenamePreset(-1, 2, "new"));
    EXPECT_TRUE(list.view->DeletePreset(1, 1));
    EXPECT_EQ(captions(), QStringList({"a2", "a3", "b1"}));
    list.view->Fill(1);
    EXPECT_EQ(captions(), QStringList({"new"}));
    // The list shows category 1 only, so a preset in category 0 adds no item, though it is
    // counted.
    EXPECT_TRUE(list.view->AddPreset(0, {"a4", {}}));
    EXPECT_EQ(captions(), QStringList({"new"}));
    EXPECT_EQ(list.view->GetEffectsCount(0), 3);

    EXPECT_FALSE(list.view->AddPreset(2, {}));
    EXPECT_FALSE(list.view->DeletePreset(0, 3));
    EXPECT_FALSE(list.view->DeletePreset(-1, -1));
    EXPECT_FALSE(list.view->RenamePreset(0, 0, ""));
}

TEST_F(TextList, PaintsTheText) {
    TextPreset preset = plain();
    list.view->AddItem(preset);
    // Only pixels of exactly this colour count, not the blended ones at the rims of letters, so
    // the limits are set low.
    EXPECT_GT(count(Qt::red), 300);
    preset.settings.shadow = {true, 0.1, 0.1, 0x00FF00, 255, 0};
    preset.settings.edge = {true, 0.02, 0xFF0000, 255};
    list.view->AddItem(preset);
    EXPECT_GT(count(Qt::green, 1), 100);
    EXPECT_GT(count(Qt::blue, 1), 100);

    preset = plain();
    preset.settings.brush.type = 3008;
    preset.settings.brush.texturePath = QString::fromStdString(folder.path() / "green.png");
    filled(Qt::green).save(preset.settings.brush.texturePath);
    list.view->AddItem(preset);
    EXPECT_GT(count(Qt::green, 2), 300);
    // This file has no end and is no picture. The text must fall back to color1, which plain()
    // made red.
    preset.settings.brush.texturePath = "/dev/zero";
    list.view->AddItem(preset);
    EXPECT_GT(count(Qt::red, 3), 300);
}

TEST_F(TextList, PlaysTheAnimation) {
    TextPreset fading = plain(), still = plain();
    fading.settings.animation.startId = 1;
    list.view->AddItem(fading);
    list.view->AddItem(still);
    auto* item = static_cast<TTextListItem*>(list.view->GetItem(0));
    EXPECT_GT(count(Qt::red), 300);
    item->SetStartProgress(0.1);
    item->BeginProgress();
    EXPECT_EQ(count(Qt::red), 0);
    // Of 19200 pixels more than 300 aren't white, yet none is pure red: the text is blended with
    // the background.
    EXPECT_LT(count(Qt::white), 160 * 120 - 300);  // it shines through
    item->SetStartProgress(1.1);
    item->BeginProgress();
    EXPECT_EQ(count(Qt::white), 160 * 120);
    // Progress runs downwards. Twelve steps lead from 1.1 to below -0.1, about 0.1 or more each.
    for (int step = 0; step < 12; ++step) item->UpdateProgress();
    EXPECT_LT(item->Progress(), -0.1);

    // This style leaves the animation out, so the text is back in full colour whatever the
    // progress.
    list.view->SetTextViewStyle(viewDrawOnly);
    EXPECT_GT(count(Qt::red), 300);
}

TEST_F(TextList, DrawsAbsurdPresetsAtOnce) {
    TextPreset preset{"Absurd", {}};
    // Such values don't fit into an int and could ask for endless work or memory, yet the preview
    // must keep its size.
    preset.settings.font.size = 1e300;
    preset.settings.shadow.distanceX = -1e300;
    preset.settings.edge.distance = 1e300;
    preset.settings.animation = {1, 1, 1e300, -1e300};
    list.view->AddItem(preset);
    list.view->SetShowTextSize(1e300);
    EXPECT_EQ(preview(0).size(), QSize(160, 120));
    // These scales give no preview: far too large, rounded down to no pixels, negative, and 26,
    // which would mean 4160 by 3120 pixels.
    for (const double scale : {1e9, 1e-9, -1.0, 26.0}) {
        list.view->SetScaleSource(scale);
        EXPECT_TRUE(preview(0).isNull()) << scale;
    }
    // NaN fails every comparison, so a check for "too small" or "too large" alone wouldn't stop
    // it. The last scale stays.
    list.view->SetScaleSource(std::nan(""));
    EXPECT_EQ(list.view->ScaleSource(), 26);
}

}  // namespace
}  // namespace folioport::mediacontrols
