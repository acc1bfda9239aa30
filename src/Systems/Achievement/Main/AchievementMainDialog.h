#pragma once

#include "src/Systems/Achievement/Main/AchievementGuide.h"
#include "src/Systems/Achievement/Main/AchievementTabs.h"
#include "src/Systems/Achievement/Main/PrivateLevelBar.h"
#include "src/Systems/Achievement/Main/TokenStoreButton.h"
#include "src/UI/Popup/CreatorNode.h"

/// The achievements' main screen. Its members are the tabs with their pages, the private level's bar, the
/// store's button and the guide; it keeps the input mask and the flights between them.
class AchievementMainDialog : public CreatorNode, public AchievementScreen {
public:
    /// {ach_key}, the text of an OpenKey, opens it at that achievement.
    explicit AchievementMainDialog(const Value& data);

    double flyExp(Node& from, int count, const Prize& prize, const TitleCheck& check) override;
    double flyTokens(Node& from, int count) override;
    bool isCollecting() const override { return bar_.isCollecting(); }
    void setLongBtnTouchable(bool isTouchable) override;

protected:
    void onShow() override;
    void onClose() override;
    void onExit() override;

private:
    void addListener();
    void refreshCurrentPageAndRedPoints();
    double fly(const Node& start, const Node& end, const std::string& icon, std::function<void()> arrived);

    Node& mask_btn;
    AchievementTabs tabs_;
    TokenStoreButton store_;
    PrivateLevelBar bar_;
    AchievementGuide guide_;
    std::optional<Vec2> nextTap_; // made during a collect
    bool isPageStale_ = false, areCountersStale_ = false, playsMusic_ = false;
};
