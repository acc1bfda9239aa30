/*
 * Puts the album's header, list and checks together and steers them from opening to closing. The
 * click mask goes up in the constructor and stays until the opening checks hand over to start(),
 * which lets the player in, looks for a guide, starts the music and sets the list going. Closing
 * stops the checks, raises the mask again and wraps the caller's callback so that a follow-up
 * offer can come first. Calls that arrive while the album is hiding do nothing.
 */
#include "src/Systems/Collection/Album/CollectionMainDialog.h"

#include "engine/scene/Screen.h"
#include "src/Common/ScreenControl.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/Collection/Album/AlbumFollowUps.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/Systems/Collection/Guide/CollectionGuide.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/Popup/PopupAnimation.h"
#include "src/UI/PopupMusic.h"

namespace {

const Popup<CollectionMainDialog> albumPopup("collection_main_popup", {"collection", "collection_pack"});

} // namespace

// The header, list and checks are built before this body runs and receive a dialog that is still
// under construction. They can rely on the loaded layout, but not on anything set up below.
CollectionMainDialog::CollectionMainDialog(const Value& params)
    : CreatorNode("collection/ui/collection_main"), isFromSidebar_(params["from"] == "sidebar")
{
    CollectionControl::getInstance().setEnterFlag();
    setName(CollectionControl::kAlbumNodeName);
    fillScreen();
    isPlayCommonMusicShow = !isFromSidebar_;
    useCommonResolution = false;
    // What panels add comes between these by its z-order.
    for (Node* parent : {&root(), &root().need("header")}) {
        int place = 0;
        // Loops over a copy, since setZ() may reorder the children. Only those at 0 are changed,
        // but all are counted: z values of 0, 5, 0 become 1, 5, 3.
        for (const auto& child : std::vector(parent->children()))
            if (++place; child->z() == 0) child->setZ(place);
    }
    onClick("root.header.btn_info", [] { CollectionControl::popupRuleDialog(OpenStyle::AtOnce); });
    onClick("root.header.btn_close", [this] { hide(); });
    root().need("mask_click").setTouch(*PopupAnimation::touchShield()->touch());
    setMask(true);
    adapt();
    EventCenter::registerObjectEvent(
        EVENTNAMES::LOBBY::REFRESH_DAY, [this](const Value&) { hide(); }, *this);
}

/// The header keeps to the screen's top, and the list takes the rest. On a low screen the album shrinks.
void CollectionMainDialog::adapt()
{
    constexpr float kHeaderOrigin = 60, kHeaderHeight = 450; // the origin lies above the screen
    // The height is in the album's own units, before scaling. A screen of 1000 with a shrink of
    // 0.8 gives 1250, so the header lands at 685 and the list gets 800.
    float shrink = ScreenControl::SHRINKSCALE_H(), height = Screen::height() / shrink;
    setScale(shrink);
    for (const char* name : {"header", "top_node"})
        if (Node* top = root().find(name)) top->setPosition(0, height / 2 + kHeaderOrigin);
    // At least 1 / shrink, which cancels the album's scale so that the background still covers the
    // full width.
    root().need("sprt_bg").setScale(std::max(1 / shrink, height / Screen::kDesignHeight));
    sets_.setHeight(height - kHeaderHeight);
}

void CollectionMainDialog::openSet(int set_idx)
{
    if (!isHiding())
        CollectionControl::popupCollectionSetDialog(OpenStyle::AtOnce, set_idx, root().need("set"));
}

void CollectionMainDialog::playGuide(GuideType gtype, int step, Once<> ended)
{
    if (isHiding()) return;
    CollectionGuide::create(root().need("node_guide"), *this).playIntroduction(gtype, step, std::move(ended));
}

// --- Opening ---

void CollectionMainDialog::onShow()
{
    if (isHiding()) return;
    showMask(true, 0.5, 100);
    ActivitySidebarController::getInstance().sendSidebarPopUpInfo("collection");
    checks_.open([this] { start(); });
}

void CollectionMainDialog::start()
{
    // Lowered before the guide check, so that a mask raised by a guide stays up.
    setMask(false);
    checks_.checkGuide();
    CollectionControl::markNewSetEntered();
    PopupMusic::playBgMusic(*this, "collection/sounds/Collection_BGM");
    playBgmFlag_ = true;
    sets_.start();
}

// --- Closing ---

bool CollectionMainDialog::closesOnBack() const
{
    // The back key is ignored while the mask is up, that is during the opening checks and the
    // closing.
    return !root().need("mask_click").isVisible();
}

void CollectionMainDialog::onClose()
{
    checks_.stop();
    setMask(true);
    EventCenter::pushEvent(EVENTNAMES::COLLECTION::UPDATE_FOOTER_RED);
    EventCenter::pushEvent(EVENTNAMES::COLLECTION::CLOSE_MAIN_DIALOG);
    // The callback captures no pointer to the dialog, so it may run after the dialog is gone. If
    // popSuperGroupDialog() accepts, it has been handed `closed` and this code must not call it
    // too.
    onClosed([closed = takeClosed(), mayOffer = isFromSidebar_](const Value& result) {
        bool hasOffered = mayOffer && AlbumFollowUps::checkActPop();
        if (hasOffered || !AlbumFollowUps::popSuperGroupDialog(closed)) closed(result);
    });
}

double CollectionMainDialog::playHide()
{
    // The whole comes to 0.586 seconds.
    constexpr double kDuration = 0.36, kWhole = 0.01 + 1.6 * kDuration;
    root().stopAll();
    PopupAnimation::popExitWin_4(root(), {.duration = kDuration});
    return kWhole;
}

void CollectionMainDialog::onExit()
{
    // The flag is set only in start(), so an album closed before its music began leaves the
    // lobby's music alone, and a second exit restores nothing.
    if (std::exchange(playBgmFlag_, false)) PopupMusic::recoverLastMusic(*this);
    CreatorNode::onExit();
}
