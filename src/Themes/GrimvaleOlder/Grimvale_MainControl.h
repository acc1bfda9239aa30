#pragma once

#include "src/SlotGameTheme/OlderBase/ThemeBaseViewControl.h"
#include "src/Themes/GrimvaleOlder/Grimvale_FreeControl.h"
#include "src/Themes/GrimvaleOlder/Grimvale_MainView.h"
#include "src/Themes/GrimvaleOlder/Grimvale_WheelControl.h"
#include "src/Themes/GrimvaleOlder/ScreenEffects.h"
#include "src/Themes/GrimvaleScenery/FreeCounts.h"
#include "src/Themes/GrimvaleScenery/MoonLandings.h"

namespace grimvale {

class BoardMaskComponent;
class Grimvale_JpControl;

/// Grimvale on the older base. It shows the same game as the theme on the framework, from the same replies
/// and with the same scenery, and paces it in its own way.
class Grimvale_MainControl : public ThemeBaseViewControl {
public:
    static constexpr const char* kBonusClass = "Grimvale_BGControl";
    using ThemeBaseViewControl::ThemeBaseViewControl;

    Grimvale_JpControl& getJpViewCtl() const;
    Grimvale_FreeControl& getFreeVCtl() const override { return *free_; }
    Grimvale_WheelControl& getWheelCtl() const { return *wheel_; }
    Grimvale_MainView& getMainView() const { return *view_; }
    const ScreenEffects& getScreenEffects() const { return *effects_; }
    bool checkIsShowFreeSpinBoard() const override { return showFreeSpinBoard_; }
    std::string getBonusClass() const override { return kBonusClass; }

    // --- For the theme's controls ---
    /// "Normal" or "FreeSpin". `fromTrans`: the free games are over.
    void changeSpinBoard(std::string_view pType, bool fromTrans = false);
    /// "main": back from free games; "freeSpin": into them. Returns the seconds that it takes.
    double playTransition(std::string_view state);
    /// The scene of the free games that run.
    double showFreeScene(bool isAnimation);
    void resetFreeCount(int fg_type);
    void playSpecialItemIdleAnim() const;
    void tryJackpotBoostCollectAfterPresentation(const Value& jp_win_data,
                                                 const Once<Value>& continueCallback) const;

    // --- The base's hooks ---
    void initGameControlAndMainView() override;
    void dealSpecialFeatureRet(const Value& data) override;
    void adjustTheme(const Value& data) override;
    void onBetChange(double bet) override;

    void onSpinStart() override;
    void onSymbolRolled(int col, int key) override;
    void adjustThemeReels(const Value& ret) override;
    void genSpecialOtherSymbolState(const Value& rets) override;
    double getSpecialSpinTime(const Value& theme_info) override;
    ColumnStopConfig getSpinColStopAction(const Value& theme_info, int pCol,
                                          const ColumnStopConfig& usual) override;
    bool checkSpeedUp(int checkCol) override;
    void playReelNotifyEffect(int pCol) override;
    void stopReelNotifyEffect(int pCol) override;
    void onReelFallBottom(int pCol) override;
    void onReelFastFallBottom(int pCol) override;
    bool checkPlaySymbolNotifyEffect(int pCol, bool isFast) override;
    void onAllReelStop() override;

    void onThemeInfo(const Value& ret, const Once<>& callFunc) override;
    void checkShowBigWinEffect(const Value& ret, const Once<>& onEnd) override;
    double playBonusAnimate(const Value& theGameData, bool isResume) override;
    void dealMusic_ExitBonusGame() override;
    void overBonusByEndGame(const Value& data) override;
    double playFreeSpinItemAnimation(std::string_view enterType) override;
    void enterFreeSpin(bool isResume) override;
    void hideFreeSpinNode() override;

private:
    void resetCurrentReels();
    BoardMaskComponent& masks() const;
    void land(int pCol, bool isFast);
    void playScatterWinAni(const char* sound) const;

    std::unique_ptr<Grimvale_FreeControl> free_;
    std::unique_ptr<Grimvale_WheelControl> wheel_;
    std::unique_ptr<Grimvale_MainView> view_;
    std::unique_ptr<ScreenEffects> effects_;
    std::optional<FreeCounts> free_bonus_list_;
    MoonLandings moons_;
    bool isOverInitGame_ = false, showFreeSpinBoard_ = false;
    bool specialSpeed_ = false;  // this spin runs longer, and shows it
    bool hasReelNotify_ = false; // a column waits for a feature
};

} // namespace grimvale
