/*
 * Turns requests for popups into dialogs on the screen. A queued request waits in waiting_ until
 * goOn(), run in a later frame, finds it due; then open() sees to its packages and build() makes
 * and shows the dialog. A direct request enters at open(). Dialogs report through showActions()
 * and hideActions(), which keep dialogs_ in opening order. current_ holds the number of the
 * queue's popup from the moment it is taken until ended() frees it, so each way out of open() and
 * build() has to lead to a dialog that closes or to fail().
 */
#include "src/UI/Popup/PopupController.h"

#include "engine/core/Log.h"
#include "engine/scene/Stage.h"
#include "src/UI/LoadingMark.h"
#include "src/UI/Popup/OnScreen.h"

#include <numeric>

namespace {

std::map<std::string, PopupEntry, std::less<>>& declaredPopups()
{
    // Local to the function, so that it exists when the first Popup line registers itself, in
    // whatever order the static objects of the program are built.
    static std::map<std::string, PopupEntry, std::less<>> entries;
    return entries;
}

/// Shown as long as a caller waits for packages.
std::unique_ptr<LoadingMark>& downloadMark()
{
    // A type of its own, so that this mark has its own place among the singles.
    struct Shown {
        std::unique_ptr<LoadingMark> mark;
    };
    return Singles::get<Shown>().mark;
}

std::vector<PopupEntry::Package> missing(std::vector<PopupEntry::Package> packages)
{
    std::erase_if(packages, std::cref(Ports::Packages::isHere));
    return packages;
}

} // namespace

// --- Entries ---

PopupController::PopupController() : entries_(declaredPopups()) {}

// The controller copies this table when it is made, so a key must be declared before that to be
// found.
void PopupController::declare(const std::string& key, PopupEntry entry)
{
    if (!declaredPopups().emplace(key, std::move(entry)).second)
        throw std::logic_error("two popups are called " + key);
}

std::vector<std::string> PopupController::keys() const
{
    std::vector<std::string> keys;
    for (const auto& [key, entry] : entries_) keys.push_back(key);
    return keys;
}

void PopupController::mergePopupConfig(const std::string& key, PopupEntry entry)
{
    // Replaces an entry of the same key, but in the controller's copy; the declared one stays as
    // it was.
    entries_[key] = std::move(entry);
}

const PopupEntry* PopupController::getPopupDialogConfig(std::string_view key) const
{
    auto found = entries_.find(key);
    return found == entries_.end() ? nullptr : &found->second;
}

// Changes the first package alone, which is the popup's own. A key that is unknown or has no
// packages is left as it is.
void PopupController::changeDownloadKey(const std::string& key, Value package)
{
    auto found = entries_.find(key);
    if (found != entries_.end() && !found->second.packages.empty())
        found->second.packages.front().key = std::move(package);
}

// --- Opening ---

void PopupController::open(OpenStyle style, const std::string& key, const Value& data, Once<Value> closed)
{
    if (style == OpenStyle::AtOnce) return popupDialogDirectly(key, data, std::move(closed));
    if (style == OpenStyle::Front) return addDialogToPopupFront(key, data, std::move(closed));
    addDialogToPopupTail(key, data, std::move(closed));
}

void PopupController::popupDialogDirectly(const std::string& key, const Value& data, Once<Value> closed)
{
    // The number never becomes current_, since the request skips the queue; it serves as the key
    // in fetching_.
    open({key, data, std::move(closed), ++numbers_});
}

void PopupController::addDialogToPopupTail(const std::string& key, const Value& data, Once<Value> closed)
{
    // Remembers the dialogs that are open now, because isDue() later asks which window the request
    // came from.
    waiting_.push_back({key, data, std::move(closed), ++numbers_, dialogs_});
    next();
}

void PopupController::addDialogToPopupFront(const std::string& key, const Value& data, Once<Value> closed)
{
    waiting_.push_front({key, data, std::move(closed), ++numbers_, dialogs_});
    next();
}

/// In the next frame, so that a whole list can be added before its first popup opens.
void PopupController::next()
{
    // Many requests in one frame share one call of goOn().
    if (std::exchange(nextIsDue_, true)) return;
    Scheduler::shared().after(0, [] { getInstance().goOn(); });
}

void PopupController::goOn()
{
    // Cleared first, so that a next() during this call books another frame.
    nextIsDue_ = false;
    OnScreen::callNext(); // the celebration of a win comes before what is queued
    if (!on_ || waiting_.empty()) return;
    // While one of them is open, only what the player has tapped for in it follows.
    auto due = std::ranges::find_if(waiting_, [this](const Request& request) {
        return (!current_ || request.isAskedFor) && isDue(request);
    });
    if (due == waiting_.end()) {
        // Nothing reports that the screen has become free, so it is asked again each frame. While
        // a popup is current, its end calls next() instead.
        if (!current_) next();
        return;
    }
    // Taken out before it opens, since opening may queue more and change the list.
    Request request = std::move(*due);
    waiting_.erase(due);
    // A request that the player has tapped for inside the current popup leaves current_ alone, so
    // the queue stays held until the first one closes.
    if (!current_) current_ = request.number;
    open(request);
}

/// An open dialog may wait for what it has queued itself, so that doesn't wait behind what came before it.
/// What the player looks at is only covered by what he has asked for.
bool PopupController::isDue(const Request& request) const
{
    if (request.isAskedFor) return !OnScreen::isTaken(Layer::Cover);
    auto isThere = [](const Handle<CreatorNode>& dialog) {
        return dialog && !dialog->isHiding() && !dialog->isAskedFor();
    };
    // Looks for the latest dialog that is still there and came by itself. If the request was
    // queued with such a dialog A open and the player's dialog B above it, A is chosen, and
    // isFree() says no until B is gone. Without any such dialog the scene counts, and then every
    // open dialog holds the request up.
    auto window = std::ranges::find_if(request.over.rbegin(), request.over.rend(), isThere);
    const Node* from = Stage::shared().scene();
    if (window != request.over.rend()) from = window->get();
    return OnScreen::isFree(Layer::Dialog, from);
}

void PopupController::open(const Request& request)
{
    // Opening may happen frames after the request, so what was true of the tap then is put back
    // for all that is called from here.
    Asked asked(request.isAskedFor);
    const PopupEntry* entry = getPopupDialogConfig(request.key);
    if (!entry || !entry->create) {
        logs::warn("there is no popup " + request.key);
        return fail(request);
    }
    auto packages = entry->packages;
    if (entry->packagesFor)
        for (auto& package : entry->packagesFor(request.data)) packages.push_back(std::move(package));
    packages = missing(std::move(packages));
    if (entry->mode == PopupEntry::Mode::Placeholder) {
        // The download only starts here; nobody waits for its end, and the dialog is built at
        // once.
        downloadMultiThenCallback(packages, {});
        return build(request);
    }
    if (packages.empty()) return build(request);

    fetching_[request.number] = request.key;
    // Holds a copy of the request, since the caller's own is gone by the time the packages arrive.
    Once<bool> ready([request](bool areHere) {
        getInstance().fetching_.erase(request.number);
        if (areHere) return getInstance().build(request);
        logs::info("popup " + request.key + " is left out: its packages are not there");
        getInstance().fail(request);
    });
    waitForPackages(packages, entry->mode == PopupEntry::Mode::WaitCanSkip, ready);
}

void PopupController::build(const Request& request)
{
    // Dialogs that end with their scene call back before the next scene runs, which cannot show one yet.
    if (Scene* scene = Stage::shared().scene(); scene && !scene->isRunning()) return fail(request);
    std::shared_ptr<CreatorNode> dialog;
    Asked asked(request.isAskedFor);
    // An exception while the dialog is made ends like a null result: the request fails and its
    // callback gets null.
    errors::guard("popup",
                  [&] { dialog = getPopupDialogConfig(request.key)->create(request.key, request.data); });
    if (!dialog) return fail(request);
    dialog->popupKey_ = request.key;
    if (opened) opened(request.key);
    // Set before show(), as is currentDialog_, so that a dialog that closes while it is being
    // shown still calls back and frees the queue.
    dialog->onClosed(request.closed);
    if (current_ == request.number) currentDialog_ = dialog;
    if (!errors::guard("popup", [&] { dialog->show(); }) || !dialog->isRunning()) dialog->hide();
}

void PopupController::fail(const Request& request)
{
    // The queue is freed first, so the callback no longer finds this request as the current one.
    ended(request.number);
    request.closed({});
}

void PopupController::showActions(CreatorNode& dialog)
{
    OnScreen::on(Layer::Dialog, dialog);
    const CreatorNode* beneath = dialogs_.empty() ? nullptr : dialogs_.back().get();
    bool isAsked = Asked::now(); // also tells whether it follows a dialog of the player that is just closing
    // A dialog takes over from the one beneath whether it was asked for, so a tap in an offer that
    // opened by itself does not make the next window the player's own. Only when the one beneath
    // is the player's and already closing does the present state decide.
    if (beneath && (!beneath->isHiding() || !beneath->isAskedFor())) isAsked = beneath->isAskedFor();
    dialog.isAskedFor_ = isAsked;
    dialogs_.emplace_back(dialog);
}

void PopupController::hideActions(CreatorNode& dialog)
{
    OnScreen::leave(dialog);
    // Handles whose dialog is gone without a word are swept out too.
    std::erase_if(dialogs_, [&](const auto& open) { return !open || open.get() == &dialog; });
    // For a dialog that is not the queue's, current_ stays, but the queue is still asked, since a
    // way may be clear now.
    ended(currentDialog_.get() == &dialog ? current_ : std::nullopt);
}

void PopupController::ended(std::optional<int> number)
{
    if (number && current_ == number) {
        current_.reset();
        currentDialog_ = nullptr;
    }
    next();
}

// --- Packages ---

void PopupController::downloadMultiThenCallback(std::vector<PopupEntry::Package> packages, Once<bool> done)
{
    packages = missing(std::move(packages));
    // Calls back before it returns when nothing is missing.
    if (packages.empty()) return done(true);
    struct Count {
        size_t left;
        std::vector<double> percent; // of each
        bool areHere = true;
    };
    auto count = std::make_shared<Count>(Count{packages.size(), std::vector<double>(packages.size())});
    for (size_t i = 0; i < packages.size(); ++i) {
        auto progress = [count, i](double percent) {
            count->percent[i] = percent;
            // The mean over the packages that were missing at the start: two of them at 50 and 100
            // show 75.
            double sum = std::accumulate(count->percent.begin(), count->percent.end(), 0.0);
            if (auto& mark = downloadMark())
                mark->setProgress(sum / static_cast<double>(count->percent.size()));
        };
        auto ended = [count, done, isAwaited = Asked::now()](bool isHere) {
            Asked asked(isAwaited);
            // One failure does not end the wait: `done` comes after the last package, with false
            // if any of them failed.
            count->areHere &= isHere;
            if (--count->left == 0) done(count->areHere);
        };
        Ports::Packages::fetch(packages[i], progress, {ended, [ended] { ended(false); }});
    }
}

void PopupController::waitForPackages(const std::vector<PopupEntry::Package>& packages, bool canSkip,
                                      Once<bool> done)
{
    if (missing(packages).empty()) return done(true);
    int number = ++numbers_;
    // The download and the player's skip share this one callback. The mark goes when the last wait
    // has ended, not with the first.
    Once<bool> ended([number, done](bool areHere) {
        auto& downloads = getInstance().downloads_;
        downloads.erase(number);
        if (downloads.empty()) downloadMark().reset();
        done(areHere);
    });
    // Entered before the fetch starts, because a fetch may end at once.
    downloads_[number] = ended;
    std::function<void()> skip;
    if (canSkip) skip = [ended] { ended(false); };
    downloadMark() = std::make_unique<LoadingMark>(skip, true);
    downloadMultiThenCallback(packages, ended);
}

// --- State ---

std::vector<std::shared_ptr<CreatorNode>> PopupController::openDialogs() const
{
    std::vector<std::shared_ptr<CreatorNode>> open;
    // A dialog that is closing stays in dialogs_ until hideActions(), but no longer counts as open
    // here.
    for (const auto& dialog : dialogs_)
        if (dialog && !dialog->isHiding()) open.push_back(dialog.lock());
    return open;
}

bool PopupController::isInOwnWindow() const
{
    auto open = openDialogs();
    return !open.empty() && open.back()->isAskedFor();
}

std::shared_ptr<CreatorNode> PopupController::getDialogByKey(std::string_view key) const
{
    for (const auto& dialog : openDialogs())
        if (dialog->popupKey() == key) return dialog;
    return nullptr;
}

bool PopupController::checkPopupListHasAct(std::string_view key) const
{
    auto isIn = [key](const std::deque<Request>& list) {
        return std::any_of(list.begin(), list.end(),
                           [key](const auto& request) { return request.key == key; });
    };
    bool isFetching =
        std::ranges::any_of(fetching_, [key](const auto& entry) { return entry.second == key; });
    return getDialogByKey(key) || isFetching || isIn(waiting_) || isIn(saved_);
}

int PopupController::getDialogCount() const
{
    // Closing dialogs and the saved list count too. Two dialogs, one queued popup and an advert
    // make 4.
    return static_cast<int>(dialogs_.size() + waiting_.size() + saved_.size()) +
           OnScreen::isTaken(Layer::Cover);
}

/// Not at once, since the caller may be about to open a popup.
void PopupController::setPopupEndCallback(Once<> ended)
{
    // The wait has no node and lies below the dialogs, so isFree() also demands that
    // getDialogCount() is 0.
    Scheduler::shared().after(0, [ended] { OnScreen::await(Layer::Win, ended); });
}

void PopupController::setPopupState(bool on)
{
    on_ = on;
    // goOn() books no further frame while the queue is off, so it has to be woken here.
    if (on) next();
}

void PopupController::clearPopupDialog(std::string_view key)
{
    for (auto* list : {&waiting_, &saved_})
        std::erase_if(*list, [key](const Request& request) { return request.key == key; });
}

void PopupController::clearPopupList()
{
    // The list is emptied before its requests are destroyed, so a callback that runs then can
    // queue anew without being dropped as well.
    auto dropped = std::exchange(waiting_, {});
}

void PopupController::clear()
{
    clearPopupList();
    auto dropped = std::exchange(saved_, {});
    OnScreen::forgetWaiting();
    // A current popup without a dialog was still waiting for packages, and that wait is cancelled
    // below, so nothing else would free the queue. One that is open frees it when it closes.
    if (!currentDialog_) current_.reset();
    fetching_.clear();
    if (downloads_.empty()) return;
    // Taken out of the map first, so that a callback may start a new wait while this loop runs.
    for (const auto& [number, download] : std::exchange(downloads_, {})) download.cancel();
    downloadMark().reset();
}

void PopupController::reset()
{
    clear();
    setPopupState(true);
}

void PopupController::savePopupList()
{
    // Appends, so that saving twice keeps the order of both lists.
    std::move(waiting_.begin(), waiting_.end(), std::back_inserter(saved_));
    waiting_.clear();
}

void PopupController::recoverSavedList()
{
    // With A and B saved and C queued since, the order becomes A, B, C.
    waiting_.insert(waiting_.begin(), std::make_move_iterator(saved_.begin()),
                    std::make_move_iterator(saved_.end()));
    saved_.clear();
    next();
}
