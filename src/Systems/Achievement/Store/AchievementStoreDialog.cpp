#include "engine/text/Label.h"
#include "engine/widgets/ListView.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/Achievement/Store/SingleReward.h"
#include "src/Systems/Achievement/Store/TokenMarket.h"
#include "src/Systems/HeaderFooter/HeaderFooterControl.h"
#include "src/UI/CreatorUI/CreatorScrollBar.h"

#include <algorithm>
#include <cmath>

namespace {

/// The store where achievement tokens are spent: a page of prizes, and one of items for the profile.
class AchievementStoreDialog : public CreatorNode {
public:
    AchievementStoreDialog()
        : CreatorNode("achievement_packs/achievement_base/ui/store_dialog"),
          list_(root().need<ListView>("view_node")), counters_(add(std::make_shared<Node>(), 1))
    {
        isPlayCommonMusicShow = false;
        list_.setColumns(kColumns);
        list_.setBuildRate(3, 12);
        for (int page : {kCatalogue, kProfile})
            onClick("root.page_node.btn_page" + std::to_string(page), [this, page] {
                switchPage(page);
            }).mark("sound", "common_btn_open_music");
        EventCenter::registerObjectEvent(
            EVENTNAMES::ACHIEVEMENT::ON_REDEEM_ACHIEVEMENT_MARKET, [this](const Value&) { refresh(); },
            *this);
        // A changed balance tells of a redeem whose reply was lost. Other updates leave the cells alone,
        // since rebuilding them would swallow a tap that is under way.
        EventCenter::registerObjectEvent(
            EVENTNAMES::ACHIEVEMENT::ON_RED_POINT_UPDATE,
            [this](const Value&) {
                if (AchievementController::getInstance().getToken() != balance_) refresh();
            },
            *this);
        switchPage(kCatalogue);
    }

private:
    static constexpr int kCatalogue = 1, kProfile = 2, kColumns = 3;

    void onShow() override { showCounters(); }
    void onClose() override { counters_.removeAllChildren(); }
    void onScreenResize() override
    {
        counters_.run(call([this] { showCounters(); })); // once the header has moved
    }

    /// The header's coins and chips, which the main screen covers.
    void showCounters()
    {
        counters_.removeAllChildren();
        auto header = HeaderFooterControl::getInstance().getCurHeader();
        if (!header || isHiding()) return;
        header->createDisplayOnlyCoinsNode(counters_);
        header->createDisplayOnlyChipsNode(counters_);
    }

    void switchPage(int page)
    {
        if (std::exchange(page_, page) == page) return;
        for (int other : {kCatalogue, kProfile}) {
            root().need("page_node.show_" + std::to_string(other)).setVisible(other == page);
            root().need("page_node.normal_" + std::to_string(other)).setVisible(other != page);
        }
        items_ = page == kCatalogue ? TokenMarket::catalogue() : TokenMarket::profileItems();
        placeInMiddle();
        list_.setRows(static_cast<int>(items_.size()), SingleReward::kHeight, [this](int row, auto) {
            return std::make_shared<SingleReward>(items_[static_cast<size_t>(row) - 1]);
        });
        showBalanceAndScrollBar();
    }

    /// Few items stand in the middle of the page.
    void placeInMiddle()
    {
        constexpr float kBefore = 6, kAfter = 20, kBetween = 14;
        float lines = std::ceil(static_cast<float>(items_.size()) / kColumns);
        float room = list_.height() - lines * (SingleReward::kHeight + kBetween) + kBetween;
        list_.setSpacing(std::max(kBefore, room / 2), kAfter, kBetween);
    }

    /// A redeemed frame or avatar keeps its place, sold out, until the next page switch.
    void refresh()
    {
        if (page_ == kCatalogue) items_ = TokenMarket::catalogue();
        list_.setRowCount(static_cast<int>(items_.size()));
        showBalanceAndScrollBar();
    }

    void showBalanceAndScrollBar()
    {
        balance_ = AchievementController::getInstance().getToken();
        root().need<Label>("token_node.count").setText(FONTS::formatByCount(balance_, 8));
        Node& slider = root().need("slider_bg");
        slider.setVisible(list_.range() > 0);
        slider.component<CreatorScrollBar>()->setScrollView(list_, true);
    }

    ListView& list_;
    Node& counters_;
    int page_ = 0, balance_ = 0;
    std::vector<MarketItem> items_;
};

const AchievementPopup<AchievementStoreDialog> tokenStorePopup("achievement_store_dialog");

} // namespace
