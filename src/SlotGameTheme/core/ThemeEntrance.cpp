/*
 * Leads the player into a theme and out of it again. enterTheme resets the state, open shows the
 * scene and starts loading, and request asks the server meanwhile. Both ends meet in tryEnter,
 * which goes on only when the theme is loaded and the reply is there, in whichever order they
 * come. Callbacks compare the scene they began with to scene_, so those of an abandoned visit have
 * no effect on the next.
 */
#include "src/SlotGameTheme/core/ThemeEntrance.h"

#include "engine/core/Log.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/Feature.h"
#include "src/Common/ThemeIds.h"
#include "src/Event/EventNames.h"
#include "src/Model/User.h"
#include "src/Ports/HeaderFooter.h"
#include "src/Ports/Lobby.h"
#include "src/Ports/Theme.h"
#include "src/SlotGameTheme/Config/SlotCommands.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/UI/Popup/PopupController.h"

namespace {

// Variants share the controller of their base theme: base id 12002 gives
// "theme_loading/theme12002/MainControl". The older form needs both the preference and a
// registered class.
std::string controllerOf(int themeid)
{
    std::string package = slotThemePackage(ThemeIds::checkThemeID(themeid)) + "/";
    bool isOlder = ThemeEntrance::prefersOlderBase && ClassRegistry::has(package + kOlderForm);
    return package + (isOlder ? kOlderForm : kUsualForm);
}

} // namespace

const Feature<ThemeEntrance> themeEntranceFeature;

ThemeEntrance::ThemeEntrance()
{
    // The controllers get this reply later, from SlotSystemManager, when the theme has taken it.
    Socket::getInstance().registerCmd(SlotCommands::ENTER_THEME, [self = Handle<ThemeEntrance>(*this)](
                                                                     const std::string&, const Value& reply) {
        if (self && !Refusal::usual(reply)) self->onEnterTheme(reply); // else the request is dropped
    });
    onEvent(EVENTNAMES::THEME::ALLOW_QUIT_THEME, [this](const Value& way) { quit(way["from"] == "lobby"); });
    Ports::Theme::enterFrom.provide(*this, [this] { return scene_ ? Value(scene_->from()) : Value(); });
    Ports::Theme::isLounge.provide(*this, [] { return SlotDataManager::getInstance().getIsLoungeTheme(); });
}

bool ThemeEntrance::enterTheme(int themeid, const std::string& from, bool isLounge)
{
    // Checked before anything changes, so a refusal leaves the current visit as it is.
    if (!ClassRegistry::has(controllerOf(themeid))) return false;
    wayBack_.reset();
    isLoaded_ = false;
    reply_ = {};
    fields_ = {{"theme_id", themeid}, {"enter_from", from}, {"high", isLounge ? 1 : 0}};
    // The request goes out only when opening succeeded. True is returned in either case, even if
    // the way led to the lobby.
    if (errors::guard("entering a theme", [&] { open(themeid, from); }))
        request();
    else
        toLobby();
    return true;
}

bool ThemeEntrance::toNewPlayScene(int themeid, const std::string& from,
                                   std::function<void(const Once<>& next)> back)
{
    if (!scene_ || !scene_->theme || scene_->theme->isLeft()) return false;
    // Gathered before enterTheme, which replaces scene_, and stored only after it, because
    // enterTheme clears wayBack_.
    WayBack way{scene_->theme->getThemeId(), scene_->from(),
                SlotDataManager::getInstance().getIsLoungeTheme(), std::move(back)};
    // A spin whose reply is missing may have earned more than coins.
    if (scene_->theme->isSpinOrFeatureState()) Ports::Lobby::refreshBalance();
    PopupController::getInstance().clearPopupList();
    if (!enterTheme(themeid, from)) return false;
    wayBack_ = std::move(way);
    return true;
}

void ThemeEntrance::open(int themeid, const std::string& from)
{
    auto scene = std::make_shared<PlayScene>(themeid, from);
    // Set before the controller is made, so for a while, or after a failure, there is a scene
    // without a theme. That is why the other methods check both.
    scene_ = scene;
    Stage::shared().runScene(scene); // a theme that was played until now has let go of all that they share
    Value data{{"themeid", themeid}, {"scene", std::shared_ptr<Object>(scene)}};
    scene->theme = ClassRegistry::create<BaseSlotControl>(controllerOf(themeid), data);
    Ports::HeaderFooter::enterTheme(*scene);
    scene->theme->onLoading([this, loaded = scene_] {
        if (loaded != scene_) return;
        isLoaded_ = true;
        tryEnter();
    });
}

void ThemeEntrance::request()
{
    isOutdated_ = false;
    Once<Value> entered(
        [this](const Value& reply) {
            reply_ = reply;
            tryEnter();
        },
        [this, asked = scene_] {
            if (asked == scene_) isOutdated_ ? request() : toLobby();
        });
    request_.sendKept(SlotCommands::ENTER_THEME, fields_, entered);
}

void ThemeEntrance::onEnterTheme(const Value& reply)
{
    // The user's data takes every reply that arrives here, even one for another theme.
    User::getInstance().onEnterTheme(reply);
    // The player may have left another theme while it loaded, and this is for that one. Then he asks again.
    if (reply["theme_id"].exists() && reply["theme_id"] != fields_["theme_id"])
        isOutdated_ = true;
    else
        request_.finish(reply.deepCopy());
}

void ThemeEntrance::tryEnter()
{
    if (!isLoaded_ || !reply_ || !scene_ || !scene_->theme) return;
    // Taken out first, so that a further call finds no reply and does not enter the theme twice.
    Value reply = std::exchange(reply_, {});
    if (!errors::guard("entering a theme", [&] { scene_->theme->onEnter(reply); })) toLobby();
}

void ThemeEntrance::quit(bool wantsLobby)
{
    // The way back serves once: after the return, quitting the first theme leads to the lobby.
    auto way = std::exchange(wayBack_, {});
    if (!way || wantsLobby || !scene_ || !scene_->theme || scene_->theme->isLeft()) return toLobby();
    if (!enterTheme(way->themeid, way->from, way->isLounge)) return toLobby();
    // enterTheme also returns true when opening failed, so the new theme has to be checked before
    // use.
    if (!scene_ || !scene_->theme || scene_->theme->isLeft()) return;
    scene_->theme->registerEnterThemeCallFunc(Value::function([arrived = way->arrived](const Value& next) {
        arrived([next] { next(); });
        return Value();
    }));
}

void ThemeEntrance::toLobby()
{
    // A theme leaves through its own exit. The lobby is asked directly only when the scene has no
    // controller, as after a failed opening; without a scene nothing happens.
    if (scene_ && scene_->theme)
        scene_->theme->onExit();
    else if (scene_)
        Ports::Lobby::sendEnterLobby({{"from", "Theme"}});
}
