/*
 * Lists the themes in which a feature waits, one tile each, or hints at what could wait when there
 * are none. The same class serves as a popup and as a page of the events center. The list is taken
 * once at construction, and the scroll view builds its tiles from it. A tap leads either to the
 * quest or straight into the theme, depending on the quest's state at that moment.
 */
#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/widgets/ListView.h"
#include "src/Common/ClassRegistry.h"
#include "src/Model/libMM.h"
#include "src/Ports/Services.h"
#include "src/Systems/CommonUI/PrizesAhead.h"
#include "src/Systems/FeatureStorage/FeatureStorageController.h"
#include "src/Systems/Lobby/LobbyThemeControl.h"
#include "src/Systems/Lobby/ThemeIconCtrl.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUI/CreatorScrollBar.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/SpineTools.h"

namespace {

using Stored = FeatureStorageController::Stored;

// Written when the popup is shown and when a tile is tapped. As a page of the events center the
// dialog does not set it on showing, so there only a tap does.
void markAsSeenToday()
{
    libMM::setIntegerForKey("feature_storage_center_today_already_pop", 1);
}

bool isCurrentQuestTaskTheme(int tid)
{
    // The order matters: a theme that the quest says can be opened counts even during a build or
    // an active quest feature. Just after those are ruled out is the quest's current theme
    // compared.
    if (Services::value("questCtl.getThemeCanOpen", tid)) return true;
    if (Services::isTrue("questCtl.checkBuildConstruct") || Services::isTrue("questCtl.isFeatureActive"))
        return false;
    return Services::value("questCtl.getQuestThemeId")["tid"] == tid;
}

/// The quest's features first; a theme of the quest gets no second tile.
std::vector<Stored> tilesToShow()
{
    const auto quest = FeatureStorageController::listable("quest");
    auto tiles = quest;
    // Quest themes 5 and 7 with normal themes 7 and 9 give the tiles 5, 7, 9. Entries are compared
    // with the quest's list alone, not with each other.
    for (const Stored& stored : FeatureStorageController::listable("normal"))
        if (std::ranges::count(quest, stored.tid, &Stored::tid) == 0) tiles.push_back(stored);
    return tiles;
}

/// The themes in which a feature waits, as a popup or a page of the events center. A tap goes back to it.
class FeatureStorageCenterDialog : public CreatorNode {
public:
    FeatureStorageCenterDialog()
        : CreatorNode("feature_storage_center/ui/feature_storage_center", FeatureStorageController::kPopup),
          show_feature_data(tilesToShow())
    {
        closer = Closer::closeDialog;
        root().setScale(0.87f);
        onClick("root.btn_close", [this] { hide(); });
        bool isEmpty = show_feature_data.empty();
        // These nodes and the two below are shown in turn: the list's parts with tiles, the hint's
        // parts without.
        for (const char* name : {"ScrollView", "pop_tip_node", "footer_lbl"})
            root().need(name).setVisible(!isEmpty);
        for (const char* name : {"loading", "title_spine"}) root().need(name).setVisible(isEmpty);
        isEmpty ? showWhatMayWait() : createScrollView();
    }

private:
    void onShow() override
    {
        if (!isFromActivityCenter()) markAsSeenToday();
    }

    void showWhatMayWait()
    {
        PrizesAhead::Things features;
        for (const char* feature : {"free_games", "wheel"})
            features.push_back(std::make_shared<Sprite>(format("lobby/nopack/grimvale/%s.png", feature)));
        root()
            .need("loading.ahead_node")
            .add(std::make_shared<PrizesAhead>(
                "When you leave a slot during free games or a bonus, it waits for you here.", features,
                Size{300, 150}, features.size()));
    }

    /// Empty places fill the view, and the last line.
    void createScrollView()
    {
        constexpr int kColumns = 3, kLinesInView = 3;
        // Rounds up, so that a started line counts in full: 10 features need (10 + 2) / 3 = 4
        // lines.
        int lines = (FeatureStorageController::getFeatureListNum() + kColumns - 1) / kColumns;
        auto& view = root().need<ListView>("ScrollView");
        view.setColumns(kColumns, 225);
        view.setSpacing(30, 30, 10);
        view.setBuildRate(kColumns, kColumns * kLinesInView);
        // At least three lines are filled. Four features need two lines but get nine places, four
        // with tiles and five with the empty picture.
        view.setRows(std::max(lines, kLinesInView) * kColumns, 270, [this](int place, const auto&) {
            // Places count from 1, the vector from 0.
            auto index = static_cast<size_t>(place) - 1;
            if (index < show_feature_data.size()) return createThemeItem(show_feature_data[index]);
            return std::shared_ptr<Node>(std::make_shared<Sprite>("feature_storage_center/nopack/place.png"));
        });
        Node& bar = root().need("scroll_bar");
        // Up to three lines fit without scrolling, so the bar appears from the fourth on.
        bar.setVisible(lines > kLinesInView);
        bar.component<CreatorScrollBar>()->setScrollView(view, true);
        bar.component<CreatorScrollBar>()->setDraggable(false);
    }

    std::shared_ptr<Node> createThemeItem(const Stored& stored)
    {
        auto tile = CreatorUITools::getInstance().createUi("feature_storage_center/ui/theme_item");
        tile->setName("tile_" + std::to_string(stored.tid));
        tile->setScale(0.95f);
        Node& face = tile->need("root");
        Value theme = LobbyThemeControl::getInstance().getThemeData(stored.tid);
        // A theme without data gets this bare entry too, so its tile still has an id to draw from.
        if (!theme || isCurrentQuestTaskTheme(stored.tid)) theme = {{"theme_id", stored.tid}}; // no lock
        ThemeIconCtrl::on(face.need("icon")).setTheme(theme);
        ActionTools::respirationNode(face.need("play"));
        if (stored.isBoosted)
            if (Node* badge = SpineTools::addSpineAnimation(
                    face, {.file = "lobby/spines/tubiao", .pos = {-90, 0}, .isLoop = true})) {
                badge->setName("gm_badge");
                badge->setScale(0.5f);
            }
        auto& button = face.need<Button>("theme_btn");
        button.setPressedNode(face);
        button.onClick([this, stored] { play(stored); });
        return tile;
    }

    void play(const Stored& stored)
    {
        markAsSeenToday();
        // Asked again at the tap, since the quest may have moved on after the tile was built.
        bool isQuestTheme = isCurrentQuestTaskTheme(stored.tid);
        // If the quest cannot be played now, its theme is entered directly below, under a source
        // name of its own.
        if (isQuestTheme && Services::isTrue("questCtl.canPlay")) {
            Services::tell("questCtl.openQuest",
                           Value::list({false, 3, "feature_storage_center", Value{{"tid", stored.tid}}}));
            return hide();
        }
        LobbyThemeControl::getInstance().enterTheme(
            stored.tid, isQuestTheme ? "feature_center_unlock" : "feature_center", stored.is_high);
    }

    // The row callback indexes this list, so it must stay unchanged while the view is in use.
    // Later changes to the stored features appear when the dialog is created anew.
    const std::vector<Stored> show_feature_data;
};

const Popup<FeatureStorageCenterDialog> storagePopup(FeatureStorageController::kPopup,
                                                     {"feature_storage_center"});
const auto storagePage = ClassRegistry::entryOf<FeatureStorageCenterDialog>(
    "Systems/Activity/ActivityCenter/FeatureStorageCenterDialog");

} // namespace
