#pragma once

#include "engine/core/Object.h"
#include "engine/core/Value.h"
#include "src/Network/Refusal.h"

#include <functional>
#include <string_view>

/// The order in which a login resets the controllers. Those without a turn of their own come last.
enum class ResetTurn {
    ADSControl,
    DeepLinkControl,
    DialogControl,
    DownloadController,
    HeartBeatControl,
    PurchaseControl,
    ActivityCenterControl,
    LobbyFooterControl,
    LobbyThemeControl,
    PopupController,
    LevelListeners,
    BadgeController,
    User,
    SettingControl,
    LanguageController,
    LobbyControl,
    VIPController,
    Others
};

/// Base of the controllers. Each feature has one, which keeps the feature's rules, handles the server's
/// replies and serves the screens. A `Feature` line beside it creates it at startup.
class Controller : public Object {
public:
    explicit Controller(ResetTurn turn = ResetTurn::Others);
    ~Controller() override;

    /// Clears the previous player's state. Called at each login, before the reply is dispatched.
    virtual void reset() {}
    /// A slot theme has been entered and its entrance is over: {themeCtl, themeId}.
    virtual void actionOnEnterTheme(const Value& /*theme*/) {}

    const ResetTurn resetTurn;

protected:
    /// The handler gets every reply and push of this command. It must not change the reply, since other
    /// controllers get the same one.
    template <class T>
    void on(std::string_view command, void (T::*handler)(const Value& reply))
    {
        on(command, [this, handler](const Value& reply) { (static_cast<T*>(this)->*handler)(reply); });
    }
    void on(std::string_view command, std::function<void(const Value& reply)> handler);
    /// Like on(), without the replies that refuse. A Pending that waits for one is dropped.
    template <class T>
    void onGranted(std::string_view command, void (T::*handler)(const Value& reply),
                   Refusal::Test refuses = Refusal::usual)
    {
        onGranted(
            command, [this, handler](const Value& reply) { (static_cast<T*>(this)->*handler)(reply); },
            refuses);
    }
    void onGranted(std::string_view command, std::function<void(const Value& reply)> handler,
                   Refusal::Test refuses = Refusal::usual);
    /// Like on(), but runs before all other handlers, so that those find the player's data up to date.
    template <class T>
    void onFirst(std::string_view command, void (T::*handler)(const Value& reply))
    {
        listen(
            command, [this, handler](const Value& reply) { (static_cast<T*>(this)->*handler)(reply); }, true);
    }
    /// Listens to an event of the EventCenter for as long as the controller lives.
    void onEvent(std::string_view event, std::function<void(const Value& data)> listener);

    /// The server's block of an activity, as it lies in the store now.
    static Value activity(int id);

private:
    friend class Claim;
    void listen(std::string_view command, std::function<void(const Value&)> handler, bool isFirst);
};
