#include "engine/draw/Sprite.h"
#include "engine/draw/Texture.h"
#include "src/Model/DataCenter.h"
#include "src/Systems/Advantisement/AdCoinsDialog.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/SpineTools.h"
#include "src/UI/UICommonButton.h"

namespace {

/// Offers a share of a big win on top of it. The larger the win, the higher its type and the smaller the
/// share.
class AdBigWin : public AdCoinsDialog {
public:
    /// Null when the server's offer is no longer known, as after a reconnect.
    static std::shared_ptr<CreatorNode> create(const Value&)
    {
        Value win = DataCenter::get("user.win_ads_data");
        return win["win_ads_coins"].number() > 0 ? std::make_shared<AdBigWin>(win) : nullptr;
    }

    explicit AdBigWin(const Value& win)
        : AdCoinsDialog({"advantisement/ad_rewards/ui/bigwin", "acc_node", "coin_node", "win", -560},
                        AdvantisementConfig::dialogType::big_win, win["win_ads_coins"].number())
    {
        offer(root().need<Button>("lookBtn"), root().need<Button>("btn_close"), root().need("collectBtn"),
              true);
        updateWinByType(std::clamp<int64_t>(win["win_ads_type"].integer(), 0, 3));
    }

private:
    void updateWinByType(int64_t type)
    {
        constexpr const char* FONTSTYPE[] = {"dy_01.fnt", "dy_02.fnt", "dy_03.fnt", "dy_03.fnt"};
        const std::string package = "advantisement/ad_rewards/";
        std::string artSet = package + "textures/bigwin" + std::to_string(type), sheet = "#" + artSet + "/";
        Sheets::load(artSet + ".plist");
        Node& art = root().need("node_1");
        for (std::string name : {"bg", "light", "light1", "frame", "text"})
            art.need<Sprite>(name).setPicture(sheet + name + ".png");
        root().need<Sprite>("coin_frame").setPicture(sheet + "coin_frame.png");
        art.need("light").run(forever(rotateBy(24, 360)));

        auto& more = art.need<Label>("more");
        more.setFont(package + "fonts/" + FONTSTYPE[type]);
        more.setText(std::to_string(AdvertRules::kBigWinPercent[type]) + "%");
        SpineTools::addSpineAnimation(
            root().need("tltle_node"),
            {.file = package + "spines/bigwin/biaoti0" + std::to_string(type + 1), .isLoop = true});
    }
};

/// Offers back a part of what a run of spins has cost: the data's `lose_ads_coins`.
class AdCoinRestore : public AdCoinsDialog {
public:
    explicit AdCoinRestore(const Value& data)
        : AdCoinsDialog(
              {"advantisement/ad_coin_restore/ui/main", "process_node", "coins_node", "lbl", -630, 16},
              AdvantisementConfig::dialogType::coin_restore, data["lose_ads_coins"].number())
    {
        offer(root().need<Button>("ad_btn"), root().need<Button>("close_btn"),
              root().need("btn_collect_node"), true);
    }
};

/// Offers free coins on the return to the lobby and when coins have run out, as the data's `type` says. With
/// `NLL`, a declined lobby offer makes the server pause it.
class AdFreeCoinsDialogs : public AdCoinsDialog {
public:
    explicit AdFreeCoinsDialogs(const Value& data)
        : AdCoinsDialog({"advantisement/ad_free_coins/ui/main", "process_node", "coins_node", "lbl", -630},
                        data["type"].text(AdvantisementConfig::dialogType::enter_lobby), normalPrizeCoins())
    {
        offer(root().need<Button>("btn_watch"), root().need<Button>("btn_close"),
              root().need("btn_collect_node"),
              dialogType() == AdvantisementConfig::dialogType::enter_lobby && data["NLL"]);
    }
};

/// Pays for an advert that was watched from a theme's sidebar, once the reply has come and COLLECT was
/// pressed.
class AdInThemeRewardsDialogs : public AdCoinsDialog {
public:
    AdInThemeRewardsDialogs()
        : AdCoinsDialog(
              {"advantisement/ad_rewards/ui/reward", "process_node", "coins_node", "coins_lbl", -546},
              AdvantisementConfig::dialogType::theme, normalPrizeCoins())
    {
        collect_.mark("sound", "common_press_button_open");
    }

    void show(double seconds) override
    {
        AdCoinsDialog::show(seconds);
        requestReward();
    }

protected:
    void onShow() override
    {
        AdCoinsDialog::onShow();
        auto& coins = root().need<Skeleton>("jinbi_fei");
        coins.play("ani_chuxian", false);
        coins.queue("ani_idle", true);
    }
    void onGetRewardData() override
    {
        if (isCollecting()) flyCoins();
    }

private:
    void collect()
    {
        collect_.setTouchable(false);
        setCollecting(true);
        if (!reward.prize.empty()) flyCoins();
    }

    UICommonButton& collect_ = UICommonButton::create(root(), {.label_str = "COLLECT",
                                                               .touchFunc = [this] { collect(); },
                                                               .btn_pos = {0, -355},
                                                               .ProgressBarRunTime = 15});
};

// Each also shows the bar of the day's adverts and the booster's tag, and so needs their packages.
const Popup<AdBigWin> adBigWinPopup("ads_bigwin_popup", {"ad_rewards", "ad_common", "double_ad_rewards"},
                                    AdBigWin::create);
const Popup<AdCoinRestore> adCoinRestorePopup("ad_coin_restore",
                                              {"ad_coin_restore", "ad_common", "double_ad_rewards"});
const Popup<AdFreeCoinsDialogs> adFreeCoinsPopup("ad_free_coins",
                                                 {"ad_free_coins", "ad_common", "double_ad_rewards"});
const Popup<AdInThemeRewardsDialogs> adInThemePopup("ad_theme_rewards",
                                                    {"ad_rewards", "ad_common", "double_ad_rewards"});

} // namespace
