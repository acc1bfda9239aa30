/*
 * Shows a grid of prizes with one button that leads to the pass. The number of waiting rewards,
 * read once on opening, decides between the free prizes already earned and the full list of both
 * paid tracks with the coin box. The box's visibility then serves as the mode: fillGrid reserves
 * room by it, and the button tells the pass by it where the player came from.
 */
#include "engine/text/Label.h"
#include "engine/widgets/ScrollView.h"
#include "src/Common/Counted.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/ActivityDialogsCreator.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassItem.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassPopup.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/UI/CreatorUI/CreatorScrollBar.h"
#include "src/UI/UICommonButton.h"

namespace {

/// Tells a player with a full coin box and no paid track of the free prizes that wait for him. Once they are
/// collected, it shows all that a purchase would unlock.
class BasePassNotifyDialog : public ActivityBaseDialogCreator {
public:
    BasePassNotifyDialog(BasePassControl& ctl, const Value& data)
        : ActivityBaseDialogCreator(ctl.getActivityName(), "holiday_pass/ui/notify", data), pCtl(ctl),
          NBankBox(root().need("bonus_bank_node"))
    {
        dressOfferDialog(root(), ActivityLook::of(activityName));
        int waiting = ctl.getCanCollectNum();
        UICommonButton::create(root().need("btn_activate"), {waiting > 0 ? "OPEN PASS" : "ACTIVATE NOW",
                                                             [this] { onClickActivateBtn(); }});
        waiting > 0 ? showFreePrizes(waiting) : showPaidPrizes();
        EventCenter::registerObjectEvent(
            EVENTNAMES::LOBBY::REFRESH_DAY, [this](const Value&) { hide(); }, *this);
    }

private:
    /// The level whose reward stands at a position of the grid: the best ones first.
    static int parsePriorityMatch(PassTrack track, size_t position)
    {
        // Positions count from 1, and 0 must not be passed. Position 2 gives level 13 on both
        // tracks, while position 3 gives 12 for deluxe and 14 for pro.
        constexpr int kDeluxe[] = {15, 13, 12, 10, 8, 14, 11, 9, 7, 6, 4, 2, 3, 1, 5};
        constexpr int kPro[] = {15, 13, 14, 12, 11, 10, 8, 9, 7, 5, 6, 4, 2, 3, 1};
        // A position beyond the fifteen known ones falls back to level 1, which keeps the index
        // inside the tables.
        if (position > std::size(kPro)) return 1;
        return (track == PassTrack::Deluxe ? kDeluxe : kPro)[position - 1];
    }

    void showFreePrizes(int count)
    {
        root().need<Label>("headline").setText(counted("{} free prize(s) for you!", count));
        root().need<Label>("line").setText("Open your pass to collect:");
        Value prizes = pCtl.getData()[PassModel::prizesOf(PassTrack::Free)];
        std::vector<std::shared_ptr<PassItem>> items;
        // Only levels already reached are listed, and of these only those with a prize whose state
        // is 0, which is still to be collected.
        for (int level = 1; level <= pCtl.getLevel(); ++level)
            if (prizes[level] && pCtl.getLBCollectState(PassTrack::Free, level) == 0)
                items.push_back(pCtl.spawnPassItem(PassTrack::Free, prizes[level]));
        // The box has to be hidden before fillGrid, which would otherwise give it two cells.
        NBankBox.setVisible(false);
        fillGrid(items);
    }

    void showPaidPrizes()
    {
        Value data = pCtl.getData();
        std::vector<std::shared_ptr<PassItem>> items;
        // Deluxe comes first, so its best rewards stand at the top of the grid.
        for (PassTrack track : {PassTrack::Deluxe, PassTrack::Pro}) {
            Value prizes = data[PassModel::prizesOf(track)];
            for (size_t position = 1; position <= prizes.length(); ++position)
                items.push_back(pCtl.spawnPassItem(track, prizes[parsePriorityMatch(track, position)]));
        }
        fillGrid(items);
        initBankBox();
    }

    /// The coin box takes the last two cells.
    void fillGrid(const std::vector<std::shared_ptr<PassItem>>& items)
    {
        constexpr int kColumns = 4, kBoxColumns = 2;
        constexpr float kPitch = PassItem::kSize + 5;
        auto& view = root().need<ScrollView>("ScrollView");
        Node& grid = view.content().add(std::make_shared<Node>());
        grid.setName("Node_Layout");
        // Gives the centre of a cell, with rows going down from the grid's origin. Cell 5 is in
        // column 1 and row 1, so its centre is at 1.5 and -1.5 pitches.
        auto placeOf = [](int cell) {
            return Vec2{static_cast<float>(cell % kColumns) + 0.5f,
                        -static_cast<float>(cell / kColumns) - 0.5f} *
                   kPitch;
        };
        int cells = 0;
        for (const auto& item : items) grid.add(item).setPosition(placeOf(cells++));
        if (NBankBox.isVisible()) {
            // The box needs two neighbouring cells in one row. After 31 items only one is left in
            // the row, so it is skipped and the box starts at cell 32. After 30 items two are left
            // and nothing is skipped.
            if (cells % kColumns > kColumns - kBoxColumns) ++cells;
            NBankBox.changeParent(grid, false);
            // Half a pitch to the right puts the box's centre between its two cells.
            NBankBox.setPosition(placeOf(cells) + Vec2{kPitch / 2, 0});
            cells += kBoxColumns;
        }
        // The row count is rounded up: 9 cells give (9 + 3) / 4 = 3 rows.
        view.setContentSize({view.width(), static_cast<float>((cells + kColumns - 1) / kColumns) * kPitch});
        // The cells hang below the grid's origin, so it goes to the top of the content. The height
        // is known only after the size is set.
        grid.setPosition(0, view.content().height());
        root().need("slider_bg").component<CreatorScrollBar>()->setScrollView(view, true);
        // The scroll bar shows only when the content is longer than the view.
        root().need("slider_bg").setVisible(view.range() > 0);
    }

    void initBankBox()
    {
        // The box is drawn as full, so the capacity stands on both sides of the slash.
        std::string capacity = FONTS::formatByCount4(pCtl.getTotalPiggyCoins(), 5, true, true);
        NBankBox.need<Label>("footer_node.progress_node.lbl").setText(capacity + "/" + capacity);
        NBankBox.need<Label>("footer_node.r_reward.lbl").setText(capacity);
    }

    void onClickActivateBtn()
    {
        // A second tap while the dialog is closing would open the pass again.
        if (isHiding()) return;
        // From here, the pass would open with its offers.
        pCtl.openPassMainDialog({{"from", NBankBox.isVisible() ? "notify" : ""}});
        hide();
    }

    BasePassControl& pCtl;
    Node& NBankBox;
};

// Enters the popup under the suffix that showPassNotifyDialog opens.
const PassPopup passNotifyPopup("_notify", PassPopup::construct<BasePassNotifyDialog>);

} // namespace
