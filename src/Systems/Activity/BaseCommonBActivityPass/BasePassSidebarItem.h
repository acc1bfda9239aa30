#pragma once

#include "src/Systems/Activity/BaseCommonBActivityPass/BasePassSideTip.h"
#include "src/Systems/ActivitySidebar/TipItems/SidebarItem.h"

/// Base of the passes' icons in the sidebar. To the fly-ins of SidebarItem it adds the passes' events and
/// three bubbles, each shown once in a run: at the first token, half-way and at the last level.
class BasePassSidebarItem : public SidebarItem {
public:
    explicit BasePassSidebarItem(const std::string& activityName);

    /// Greys the icon and stops its taps while a spin or a feature runs.
    virtual void setBoxBtnEnable(bool spin_or_feature);
    std::shared_ptr<Node> createRewardItem(const FlyItem& prize) override;

protected:
    /// What the bubbles are decided from.
    struct Progress {
        double level, token;
    };

    /// The listeners of a holiday pass; a subclass's constructor calls this or registers its own.
    void _addListener();
    /// The rewards that wait to be collected.
    virtual int getCanCollectPass() const = 0;

    /// Decides on a bubble from what has changed since the last call.
    virtual void updateTipData();
    void updateWithData() override;
    void showCommonPassTip(PassTip type) const;

    const int FPassActId;
    std::optional<Progress> FRecordCommonPassData, FPreRecordCommonPassData;
    bool disable = false;

private:
    struct Bubble {
        PassTip type;
        const char* keySuffix; // of the account's mark that it has been shown
    };

    std::optional<Progress> readProgress() const;
    void recordCommonPassData();
    std::optional<Bubble> checkShowCommonPassTip() const;
    void showBaseSideTip();
    std::string keyOf(const Bubble& bubble) const { return std::to_string(FPassActId) + bubble.keySuffix; }

    std::optional<Bubble> FBasePassSideTipType; // waits for the end of the spin
};
