#pragma once

#include "src/UI/Popup/PopupController.h"

#include <set>

class Node;

/// Announces newly reached achievements, or holds them back until a safe point. Their data is a table of
/// `new_ach` (server key to progress), `new_theme_ach` (theme id to its five values) and `delta_theme_ach`
/// (theme id to five flags, 1 for each task that is new).
class AchievementAnnouncer {
public:
    struct Switch {
        bool isShow = false; // otherwise what waits is dropped
        OpenStyle place = OpenStyle::AtOnce;
        bool pay_end = false;
        bool LobbyState = false;      // also while a theme is entered; the mode stays as it is
        bool collectToHeader = false; // the popup closes by flying into the header
    };
    /// The device's setting: not 0 for the banner in slot themes, instead of the popup.
    static constexpr const char* kSmallSetting = "showSmallAchievement";

    /// A reply to one of these commands that announces something switches to manual mode first.
    std::set<std::string> autoSwitchProtocols = {"batch_spin",      "collect_coins", "enter_lobby",
                                                 "login",           "reconnect",     "keepalive",
                                                 "wish_hotel_pull", "loading_tap"};

    /// What is reached from now on waits for switchToAutoMode.
    void switchToManualMode() { isManual_ = true; }
    /// Returns whether it announces what has waited. `callback` follows the popup, or else runs at once.
    bool switchToAutoMode(const Switch& how, const Once<>& callback = {});

    /// While one of these is on, switchToAutoMode does nothing.
    void setSpinState(bool isOn) { isSpinning_ = isOn; }
    void setPayState(bool isOn) { isPaying_ = isOn; }
    void setEnterLobbyState(bool isOn) { isEntering_ = isOn; }

    /// Announces what the collect of an ultimate jackpot has reached.
    void notifyUltimateJpCollectDialogClosed();

    bool hasPendingAchievementData() const;
    /// Empties the store of what waits, and returns it.
    Value takePendingAchievementData();

    /// Opens the popup; in a slot theme, the banner if the player has chosen that.
    void openFinishDialog(const Value& data, const Once<>& callback = {}, OpenStyle place = OpenStyle::AtOnce,
                          bool collectToHeader = false);
    /// Opens a popup once its packages are there. `callback` runs when it has closed, or could not open.
    static void popupAchievementDialog(OpenStyle place, const std::string& key, const Value& data = {},
                                       const Once<>& callback = {});

protected:
    /// What the replies to these announce waits until the jackpot's popup has closed.
    static constexpr std::string_view kUltimateJpCommands[] = {"collect_ultimate_jp",
                                                               "collect_ultimate_jackpot"};

    void announce(const Value& reply, const std::string& command);
    void storePendingAchievementData(const Value& data);
    void resetAnnouncements();
    /// What waits is dropped when another player has signed in.
    void keepAnnouncementsFor(int64_t player);

private:
    void showBanner(const Value& data);

    bool isManual_ = false, isSpinning_ = false, isPaying_ = false, isEntering_ = false;
    bool awaitsUltimateJp_ = false;
    int64_t player_ = 0;
    Value pending_ = Value::table();
    Handle<Node> banner_;
};
