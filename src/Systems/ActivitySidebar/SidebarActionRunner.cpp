/*
 * Works through the queued icon actions in a loop. checkAction() picks one kind of action and
 * starts a batch for it, and the end of that batch returns through goOnAfter() to checkAction(),
 * until nothing is queued and finishRun() ends the collecting. Keys leave the controller's queue
 * before their icons play, so a later check can't start them twice. openBatch_ holds the latest
 * batch of the open sidebar, while a batch played with the sidebar closed lives only in its
 * callbacks.
 */
#include "src/Systems/ActivitySidebar/SidebarActionRunner.h"

#include "engine/core/Log.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/UI/Popup/OnScreen.h"

#include <algorithm>

namespace {

ActivitySidebarController& queueOwner()
{
    return ActivitySidebarController::getInstance();
}

// The result is a copy, so a caller can go on using its keys after the queue has been cleared.
std::set<std::string> queued(SidebarAction type)
{
    return queueOwner().getSidebarActionList(type);
}

} // namespace

void SidebarActionRunner::checkAction(bool recursion_check, std::optional<SidebarState> safe_state)
{
    using enum SidebarState;
    SidebarState state = view_.states().state();
    // Without a safe_state, value_or() compares the state with itself, so that test rejects
    // nothing.
    if (state != safe_state.value_or(state) || state == Highlight ||
        (state == Collecting && !recursion_check))
        return;

    Keys jumps = queued(SidebarAction::JumpIn), tokens = queued(SidebarAction::FromReels),
         prizes = queued(SidebarAction::FromChallenge);
    // With a token, a jump-in and a prize queued, the token's batch starts first. The next check
    // finds the prize, which holds back the separate jump-in batch and opens the sidebar if need
    // be.
    if (!tokens.empty())
        startActionByList(tokens, !view_.isSidebarOpen());
    else if (prizes.empty() && !jumps.empty())
        startActionByList(jumps, !view_.isSidebarOpen());
    else if (prizes.empty())
        finishRun();
    else if (state == Hidden || state == Locked)
        openFor();
    else
        startActionByList(prizes, false);
}

void SidebarActionRunner::finishRun()
{
    if (!view_.states().is(SidebarState::Collecting)) return;
    // The state must change before closeAgain(), whose callback closes only a Visible sidebar.
    view_.states().changeState(SidebarState::Visible);
    closeAgain();
}

void SidebarActionRunner::closeAgain()
{
    OnScreen::await(Layer::Win, view_, [this] {
        // These conditions are tested when the callback runs, not when it is registered, because
        // the state may have changed during the wait.
        if (hasOpenedSidebar_ && view_.states().is(SidebarState::Visible) && !view_.isLifted())
            view_.hideSidebar();
    });
}

/// Opens a closed sidebar, or waits for the end of its slide.
void SidebarActionRunner::openFor()
{
    using enum SidebarState;
    SidebarStates& states = view_.states();
    bool isClosed = states.is(Hidden);
    // A Hidden sidebar will arrive at Visible. One in a slide that began at Hidden is opening, so
    // it also arrives at Visible; from another state it is closing and arrives at Hidden, where
    // the new check comes back here and opens it.
    SidebarState arrival = !isClosed && states.last_state() != Hidden ? Hidden : Visible;
    // Registered before showSidebar(), so that the arrival can't be missed.
    states.registerStateCallback(arrival, [this, arrival] { checkAction(false, arrival); });
    if (!isClosed) return;
    hasOpenedSidebar_ = true;
    view_.showSidebar();
}

SidebarActionRunner::Icons SidebarActionRunner::iconsOf(const Keys& keys) const
{
    Icons icons = view_.slots().icons();
    // Keys without an icon simply drop out, so the result can be shorter than the key set or
    // empty.
    std::erase_if(icons, [&](const auto& icon) { return !keys.contains(icon->getKey()); });
    return icons;
}

void SidebarActionRunner::startActionByList(const Keys& keys, bool is_hidden)
{
    Icons icons = iconsOf(keys);
    if (icons.empty()) {
        // None of these keys has an icon. Left in the queue, they would be chosen again by each
        // following check and block what is behind them.
        queueOwner().clearSidebarAction(keys);
        return checkAction(true, SidebarState::Collecting);
    }
    if (is_hidden) return playClosed(keys);
    // From here on, checks that don't follow a batch are turned away. A follow-up batch finds the
    // state at Collecting already.
    if (view_.states().is(SidebarState::Visible)) view_.states().changeState(SidebarState::Collecting);

    std::vector<int> slots;
    for (const auto& icon : icons) slots.push_back(icon->getSidebarIndex());
    // Another's scroll may run instead of this one; the batch is chosen once the list stands still.
    auto whenStill = [this, keys] { view_.column().afterScroll([this, keys] { playOpen(keys); }); };
    // The callback carries keys rather than icons, so playOpen() looks the icons up afresh after
    // the scroll.
    view_.column().slideToTopIcon(slots, whenStill, false);
}

void SidebarActionRunner::playClosed(const Keys& keys)
{
    Icons icons = iconsOf(keys);
    auto batch = std::make_shared<Batch>();
    // Only keys with an icon join the batch and leave the queue; the others stay queued.
    for (const auto& icon : icons) batch->keys.insert(icon->getKey());
    queueOwner().clearSidebarAction(batch->keys);
    playTogether(batch, icons);
}

/// Every icon in view plays, queued or not. Queued jump-ins above and below the view play one after the
/// other.
void SidebarActionRunner::playOpen(const Keys& keys)
{
    if (view_.states().is(SidebarState::Highlight)) return;
    // A batch that ended during the scroll has started this one too; the end of the first goes on.
    if (openBatch_ && !openBatch_->playing.empty()) return;
    Icons wanted = iconsOf(keys);
    // The icons may have gone, or the queue been emptied, during the scroll. The next check then
    // decides instead of a batch starting.
    if (wanted.empty() || queueOwner().getSidebarActionList().empty())
        return checkAction(true, SidebarState::Collecting);

    // Without one of the wanted icons, the same batch would start again and again.
    const SidebarColumn& column = view_.column();
    bool isAnyInView = std::ranges::any_of(
        wanted, [&](const auto& icon) { return column.isInView(icon->getSidebarIndex()); });
    Keys jumps = queued(SidebarAction::JumpIn), taken;
    Icons inView, above, below;
    auto batch = openBatch_ = std::make_shared<Batch>();
    for (const auto& icon : view_.slots().icons()) {
        int slot = icon->getSidebarIndex();
        // If no wanted icon is in view, the first one joins anyway, which guarantees that the
        // batch takes at least one wanted key out of the queue.
        if (column.isInView(slot) || (!isAnyInView && icon == wanted.front())) {
            inView.push_back(icon);
            batch->keys.insert(icon->getKey());
        } else if (jumps.contains(icon->getKey())) {
            (slot < column.getTopIndex() ? above : below).push_back(icon);
        } else {
            // An icon out of view without a jump-in keeps its place in the queue for a later
            // batch. With slots 4 to 6 in view and jump-ins at 2 and 8, slot 2 goes above, slot 8
            // below, and a token at 9 waits.
            continue;
        }
        taken.insert(icon->getKey());
    }
    queueOwner().clearSidebarAction(taken);
    // Filled before the chains start: a chain that ends at once would otherwise find nothing
    // playing and take the batch for finished. The chains' own keys are not in it, so the batch
    // doesn't wait for them.
    batch->playing = batch->keys;
    for (Icons* chain : {&above, &below})
        if (!chain->empty()) playChain(batch, *chain);
    playTogether(batch, inView);
}

void SidebarActionRunner::playTogether(const std::shared_ptr<Batch>& batch, const Icons& icons)
{
    // All keys are entered before the first icon plays. If the first of three reports at once, two
    // remain and the batch goes on.
    batch->playing = batch->keys;
    std::vector<std::string> keys; // an icon's action may remove the next icon
    for (const auto& icon : icons) keys.push_back(icon->getKey());
    for (size_t i = 0; i < icons.size(); ++i)
        play(icons[i], [this, batch, key = keys[i]] {
            batch->playing.erase(key);
            goOnAfter(*batch);
        });
}

void SidebarActionRunner::playChain(const std::shared_ptr<Batch>& batch, Icons icons)
{
    // Each step passes on a shorter copy of the list. Abandoning the batch stops the chain before
    // its next icon.
    if (icons.empty() || batch->isAbandoned) return goOnAfter(*batch);
    auto icon = icons.front();
    icons.erase(icons.begin());
    play(icon, [this, batch, icons] { playChain(batch, icons); });
}

void SidebarActionRunner::play(const Handle<BaseTipItem>& icon, std::function<void()> done)
{
    // The callbacks waiting on the icon are taken before its action starts. They are called even
    // if the runner has gone by then, but done() uses the runner and needs it alive.
    auto report = [runner = Handle<SidebarActionRunner>(*this), done = std::move(done),
                   awaited = icon ? icon->takeActionCallbacks() : std::vector<Once<>>()] {
        for (const Once<>& callback : awaited) callback();
        if (runner) done();
    };
    Once<> callback(report, report);
    // A missing icon or a failed action reports here, so the batch can't wait for it forever.
    if (!icon || !errors::guard("sidebar action", [&] { icon->onSidebarAction(callback); })) callback();
}

void SidebarActionRunner::goOnAfter(const Batch& batch)
{
    // A chain can outlast its batch and end while a newer open batch plays. That batch will make
    // the next check itself.
    bool isOvertaken = openBatch_.get() != &batch && openBatch_ && !openBatch_->playing.empty();
    if (batch.playing.empty() && !batch.isAbandoned && !isOvertaken)
        checkAction(true, SidebarState::Collecting);
}

bool SidebarActionRunner::checkPassStateByKey(const std::string& key) const
{
    // Looks in keys, not in playing: an icon that has finished still counts until the whole batch
    // has.
    return openBatch_ && !openBatch_->playing.empty() && openBatch_->keys.contains(key);
}

void SidebarActionRunner::stopAllCurrentActions()
{
    // The mark comes before the icons are told to stop, so an end they report meanwhile starts no
    // new batch.
    if (auto batch = std::exchange(openBatch_, nullptr)) batch->isAbandoned = true;
    if (!view_.states().is(SidebarState::Collecting)) return;
    view_.slots().tellIcons(&BaseTipItem::stopSidebarAction);
    view_.states().changeState(SidebarState::Visible);
}
