#include "src/UI/Popup/PopupController.h"

#include "engine/Log.h"
#include "src/Common/Services.h"

namespace {

Value request(const PopupEntry::Package& package)
{
    return {{"type", package.type}, {"key", package.key}};
}

/// Whoever asks whether the packages are there asks by name; without a package store, everything is.
std::vector<PopupEntry::Package> missing(std::vector<PopupEntry::Package> packages)
{
    std::erase_if(packages, [](const auto& package) {
        return Services::value("package.isHere", request(package), true).boolean();
    });
    return packages;
}

} // namespace

// --- Entries ---

void PopupController::mergePopupConfig(const std::string& key, PopupEntry entry)
{
    entries_[key] = std::move(entry);
}

const PopupEntry* PopupController::getPopupDialogConfig(std::string_view key) const
{
    auto found = entries_.find(key);
    return found == entries_.end() ? nullptr : &found->second;
}

void PopupController::changeDownloadKey(const std::string& key, Value package)
{
    auto found = entries_.find(key);
    if (found != entries_.end() && !found->second.packages.empty())
        found->second.packages.front().key = std::move(package);
}

// --- Opening ---

void PopupController::popupDialogDirectly(const std::string& key, const Value& data, Once<Value> closed)
{
    open({key, data, std::move(closed), ++numbers_}, false);
}

void PopupController::addDialogToPopupTail(const std::string& key, const Value& data, Once<Value> closed)
{
    waiting_.push_back({key, data, std::move(closed), ++numbers_});
    next();
}

void PopupController::addDialogToPopupFront(const std::string& key, const Value& data, Once<Value> closed)
{
    waiting_.push_front({key, data, std::move(closed), ++numbers_});
    next();
}

/// In the next frame, so that a whole list can be added before its first popup opens.
void PopupController::next()
{
    if (nextIsDue_) return;
    nextIsDue_ = true;
    Scheduler::shared().after(0, [] {
        PopupController& self = getInstance();
        self.nextIsDue_ = false;
        if (!self.on_ || self.current_ || self.waiting_.empty()) return;
        Request request = std::move(self.waiting_.front());
        self.waiting_.pop_front();
        self.current_ = request.number;
        self.open(std::move(request), true);
    });
}

void PopupController::open(Request request, bool isQueued)
{
    const PopupEntry* entry = getPopupDialogConfig(request.key);
    if (!entry || !entry->create) {
        logs::warn("there is no popup " + request.key);
        request.closed({});
        return ended(request.number, isQueued);
    }
    auto packages = missing(entry->packages);
    if (packages.empty() || entry->mode == PopupEntry::Mode::Placeholder) return build(request, isQueued);

    Value skipped = Value::function([request, isQueued](const Value&) {
        request.closed.drop();
        getInstance().ended(request.number, isQueued);
        return Value();
    });
    Services::tell("loading.show",
                   {{"skip", entry->mode == PopupEntry::Mode::WaitCanSkip ? skipped : Value()}});
    downloadMultiThenCallback(packages, [request, isQueued](bool areHere) {
        Services::tell("loading.hide");
        PopupController& self = getInstance();
        if (isQueued && self.current_ != request.number) return; // cleared or skipped meanwhile
        if (areHere) return self.build(request, isQueued);
        logs::warn("popup " + request.key + ": its package could not be fetched");
        self.ended(request.number, isQueued);
    });
}

void PopupController::build(const Request& request, bool isQueued)
{
    std::shared_ptr<CreatorNode> dialog;
    errors::guard("popup",
                  [&] { dialog = getPopupDialogConfig(request.key)->create(request.key, request.data); });
    if (!dialog) {
        request.closed({});
        return ended(request.number, isQueued);
    }
    dialogs_.emplace_back(request.number, dialog);
    dialog->popupKey_ = request.key;
    dialog->onClosed([request, isQueued](const Value& result) {
        getInstance().ended(request.number, isQueued);
        request.closed(result);
    });
    if (!errors::guard("popup", [&] { dialog->show(); })) dialog->hide();
}

void PopupController::ended(int number, bool isQueued)
{
    std::erase_if(dialogs_, [number](const auto& open) { return open.first == number; });
    if (!isQueued || current_ != number) return;
    current_.reset();
    if (!waiting_.empty()) return next();
    auto ended = ended_;
    if (ended) ended();
}

void PopupController::downloadMultiThenCallback(std::vector<PopupEntry::Package> packages, Once<bool> done)
{
    packages = missing(std::move(packages));
    if (packages.empty()) return done(true);
    struct Count {
        size_t left;
        bool areHere = true;
    };
    auto count = std::make_shared<Count>(Count{packages.size()});
    for (const auto& package : packages)
        Services::ask("package.fetch", request(package), [count, done](const Value& isHere) {
            count->areHere &= isHere.boolean(true);
            if (--count->left == 0) done(count->areHere);
        });
}

// --- State ---

std::shared_ptr<CreatorNode> PopupController::getDialogByKey(std::string_view key) const
{
    for (const auto& [number, open] : dialogs_)
        if (auto dialog = open.lock(); dialog && dialog->popupKey() == key && !dialog->isHiding())
            return dialog;
    return nullptr;
}

bool PopupController::checkPopupListHasAct(std::string_view key) const
{
    return getDialogByKey(key) || std::any_of(waiting_.begin(), waiting_.end(),
                                              [key](const Request& request) { return request.key == key; });
}

int PopupController::getDialogCount() const
{
    return static_cast<int>(dialogs_.size() + waiting_.size());
}

void PopupController::setPopupState(bool on)
{
    on_ = on;
    if (on) next();
}

void PopupController::clearPopupDialog(std::string_view key)
{
    std::erase_if(waiting_, [key](const Request& request) { return request.key == key; });
}

void PopupController::clearPopupList()
{
    auto dropped = std::exchange(waiting_, {});
}

void PopupController::clear()
{
    clearPopupList();
    auto dropped = std::exchange(saved_, {});
    current_.reset();
}

void PopupController::reset()
{
    clear();
    setPopupState(true);
}

void PopupController::savePopupList()
{
    std::move(waiting_.begin(), waiting_.end(), std::back_inserter(saved_));
    waiting_.clear();
}

void PopupController::recoverSavedList()
{
    waiting_.insert(waiting_.begin(), std::make_move_iterator(saved_.begin()),
                    std::make_move_iterator(saved_.end()));
    saved_.clear();
    next();
}
