/*
 * Runs one collection from tap to close. The tap disables the button and calls the subclass's
 * sendCollect; a failed request enables it again, while a prize goes to handOut, which flies and
 * credits the rewards. After the flight and the pause, startHandleProcess shows the screens that
 * follow, and handleProcessEnd closes the dialog.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/PassCollectDialog.h"

#include "src/HControllers/Jukebox.h"
#include "src/Systems/CommonRewards/RewardFlight.h"
#include "src/UI/UICommonButton.h"

PassCollectDialog::PassCollectDialog(std::string_view layout, RewardChain::Options chain, double pause)
    : CreatorNode(layout), chain_(std::move(chain)), pause_(pause)
{
    chain_.flyNode = root();
}

void PassCollectDialog::initCollectBtn(Node& holder, Node& cells)
{
    button_ = &UICommonButton::create(holder, {"COLLECT", [this] { onClickCollect(); }});
    cells_ = &cells;
}

void PassCollectDialog::onClickCollect()
{
    setCollecting(true);
    // The answer may come after the dialog is gone, so both callbacks check the handle first.
    Handle<PassCollectDialog> self(*this);
    sendCollect({[self](const Prize& prize) {
                     if (self) self->handOut(prize);
                 },
                 [self] {
                     if (self) self->setCollecting(false);
                 }});
}

void PassCollectDialog::setCollecting(bool isCollecting)
{
    isCollecting_ = isCollecting;
    button_->setEnabled(!isCollecting);
}

void PassCollectDialog::handOut(const Prize& prize)
{
    if (prize.isRefused() || isHiding()) return handleProcessEnd();
    setResult(true);
    double seconds = RewardFlight::playCommonCollectPrizesAni(prize.rewards(), *cells_);
    prize.creditFlown();
    run(sequence(delay(seconds + pause_),
                 call([this, reply = prize.cardData()] { startHandleProcess(reply); })));
}

void PassCollectDialog::startHandleProcess(const Value& reply)
{
    if (isHiding()) return;
    auto ended = [self = Handle<PassCollectDialog>(*this)] {
        if (self) self->handleProcessEnd();
    };
    // The chain may end at once and close the dialog from within this call, hence the second
    // isHiding().
    if (RewardChain::startHandleProcess(reply, chain_, {ended, ended}) && !isHiding()) hideSelf();
}

void PassCollectDialog::handleProcessEnd()
{
    isCollecting_ = false;
    hide();
}

void PassCollectDialog::hideSelf()
{
    Jukebox::playMusic("common_popups_close");
    CreatorNode::playHide();
    hideMask(0.5);
    // The closing has just been played, so playHide() now returns 0 and the real hide() does not
    // repeat it.
    hideSelfFlag = true;
    isPlayCommonMusicClose = false;
}
