#include "src/Controllers/Login/LoginView.h"

#include "engine/core/Clock.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/Texture.h"
#include "engine/io/Files.h"
#include "engine/io/Store.h"
#include "engine/scene/Screen.h"
#include "platform/Device.h"
#include "platform/sdk/Sdk.h"
#include "src/Common/ClassRegistry.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/Controllers/Login/LoginOffers.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/User.h"
#include "src/Network/HttpRequest.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Banner.h"

static const auto loginViewEntry = ClassRegistry::entryOf<LoginView>("UI/LoginView");

namespace {

/// While the server is silent the bar creeps towards this, ever slower.
constexpr double kPatience = 80;
constexpr const char* kLobbyPictures[] = {"lobby/nopack/lobby_back.png"};

const char* platformOfDevice()
{
    const Device& device = Device::shared();
    return device.isIOS() ? ACCOUNT_PLATFORM::APPLE : ACCOUNT_PLATFORM::GOOGLE;
}

} // namespace

LoginView::LoginView()
    : LoadingView("loading/ui/loginView"), progress_(root().need("progress_node")),
      choices_(root().need("bottom_node"))
{
    processBar = Handle<Gauge>(progress_.need<Gauge>("bar"));
    lbProcess = Handle<Label>(progress_.need<Label>("tip"));
    percentLabel_ = Handle<Label>(progress_.need<Label>("percent"));
    bindButtons();
    showProgressView();
    showFetchedBackground();
    fit();
    setUpdating(true);
    EventCenter::registerObjectEvent(
        EVENTNAMES::SYSTEM::SCREEN_RESIZE, [this](const Value&) { fit(); }, *this);
    EventCenter::registerObjectEvent(
        EVENTNAMES::ACCOUNT_PLATFORM::LOGIN_FAILED, [this](const Value&) { enableButtons(true); }, *this);
}

void LoginView::bindButtons()
{
    LoginControl& login = LoginControl::getInstance();
    onClick("root.bottom_node.loading_btn11", [&login] { login.openTermsOfServiceUrl(); });
    onClick("root.bottom_node.loading_btn13", [&login] { login.openPrivacyPolicyUrl(); });
    onClick("root.bottom_node.play_btn", [this] { choose(); });
    onClick("root.bottom_node.facebook_node.loadbt_facebook_btn",
            [this] { signIn(ACCOUNT_PLATFORM::FACEBOOK); });
    onClick("root.bottom_node.platform_node.platform_btn", [this] { signIn(platformOfDevice()); });
    onClick("root.bottom_node.email_node.email_btn", [] { Banner::show("Saving by e-mail comes soon."); });
    onClick("root.bottom_node.later_btn", [this] {
        LoginControl::getInstance().stopDownloadSchedule();
        choices_.setVisible(false);
        enter();
    });
    onClick("root.account_btn", [] {
        const User& user = User::getInstance();
        Banner::show(user.hasUserID() ? "You play as guest no. " + std::to_string(user.getUserID())
                                      : std::string("We are just finding your account."));
    });
    onClick("root.help_btn", [] {
        Sdk::of(Sdk::Kind::Support).call("showFAQs");
        Banner::show("Our team is glad to help you.");
    });
}

void LoginView::onEnter()
{
    if (Node* wheel = root().findDeep("wheel")) {
        constexpr double kRound = 60;
        wheel->run(forever(rotateBy(kRound, 360)));
        for (const auto& cabin : wheel->children()) cabin->run(forever(rotateBy(kRound, -360)));
    }
}

/// The server may name a picture for some days. An earlier start has fetched it.
void LoginView::showFetchedBackground()
{
    Store& store = Store::shared();
    auto seconds = [&store](const char* key) { return Value(store.text(key)).toNumber(); };
    std::string address = store.text("login_loading_image");
    bool isItsTime = Clock::wall() >= seconds("login_loading_image_start") &&
                     Clock::wall() < seconds("login_loading_image_end");
    std::string picture = HttpRequest::hash(address);
    if (address.empty() || !isItsTime || Files::find(picture).empty()) return;
    root().need<Sprite>("loading_back").setPicture(picture);
    root().need("scene").setVisible(false);
}

/// The design is 1470 points high. Lower screens bring the parts closer together.
void LoginView::fit()
{
    constexpr float kFoot = 175, kHead = 95, kRoomy = 1300;
    constexpr float kGround = 330, kAboveFoot = 230; // where the scene's figures stand
    float half = Screen::height() / 2;
    setPosition(Screen::center());
    progress_.setPosition(0, -half + kFoot);
    choices_.setPosition(0, -half + kFoot);
    for (const char* name : {"account_btn", "help_btn"}) {
        Node& button = root().need(name);
        button.setPosition(button.x(), half - kHead);
    }
    float scale = std::min(1.0f, Screen::height() / kRoomy);
    Node& logo = root().need("load_logo");
    logo.setPosition(0, half * 0.42f);
    logo.setScale(scale);
    Node& scene = root().need("scene");
    scene.setPosition(0, -half + kFoot + (kAboveFoot + kGround) * scale);
    scene.setScale(scale);
}

// --- Progress ---

void LoginView::update(double seconds)
{
    double shown = processBar->getPercentage();
    double target = percent_ >= 90 ? percent_ : kPatience;
    double speed = percent_ >= 100 ? 12 : 0.8;
    if (target > shown) processBar->setPercentage(shown + (target - shown) * std::min(1.0, seconds * speed));
    percentLabel_->setText(std::to_string(static_cast<int>(processBar->getPercentage() + 0.5)) + "%");
}

/// The downloads begin, perhaps once more.
void LoginView::addTotalByte(double bytes)
{
    totalBytes_ = bytes;
    hasEnded_ = false;
}

void LoginView::updateLoadingPercent(double percent)
{
    percent_ = percent;
    if (percent < 100 || hasEnded_) return;
    hasEnded_ = true;
    LoginOffers::onLoadEnd(totalBytes_);
    preload();
    finishLoading();
}

void LoginView::finishLoading()
{
    if (LoginControl::getInstance().isLoadingOverShowLetsPlay())
        return offer({"play_btn", "loading_btn11", "loading_btn13"});
    if (!LoginOffers::isLoadingOverShowLoginBtn()) return enter();
    LoginOffers::resetLastLogin();
    showBtnView();
}

void LoginView::startLobbyResourcePreload(Once<> ended)
{
    preloaded_ = std::move(ended);
}

/// The lobby's large pictures, so that it opens without a pause.
void LoginView::preload()
{
    for (const char* picture : kLobbyPictures) {
        if (!Files::exists(picture)) continue; // its package did not come
        ++waitingPictures_;
        Texture::preload(picture, [self = Handle<LoginView>(*this)] {
            if (self && --self->waitingPictures_ == 0) self->preloaded_();
        });
    }
}

// --- Choices ---

void LoginView::showProgressView()
{
    progress_.setVisible(true);
    choices_.setVisible(false);
}

void LoginView::showBtnView()
{
    bool hasFacebook = LoginControl::getInstance().isPlatformAccountBound(ACCOUNT_PLATFORM::FACEBOOK);
    offer({hasFacebook ? "email_node" : "facebook_node", "platform_node", "later_btn"});
    root().need("scene.cub").run(eased(ease::sineOut, moveTo(0.3, {0, -255}))); // it looks over them
}

void LoginView::offer(std::initializer_list<const char*> choices)
{
    for (const auto& choice : choices_.children()) choice->setVisible(false);
    std::vector<Node*> shown;
    for (const char* name : choices) shown.push_back(&choices_.need(name));
    progress_.setVisible(false);
    choices_.setVisible(true);
    ActionTools::popupSuccessively(shown, 0, 0.08);
}

void LoginView::choose()
{
    LoginOffers::onChoice();
    enter();
}

void LoginView::signIn(const std::string& platform)
{
    LoginOffers::onChoice();
    constexpr double kLongestWait = 15; // a service that stays silent keeps nobody here
    enableButtons(false);
    run(sequence(delay(kLongestWait), call([this] { enableButtons(true); })));
    LoginControl::getInstance().loginPlatform(platform);
}

void LoginView::onLoginToGame()
{
    enter();
}

void LoginView::hideFish()
{
    root().need("hetun_node").setVisible(false);
}
