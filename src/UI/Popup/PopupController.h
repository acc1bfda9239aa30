#pragma once

#include "engine/Singles.h"
#include "src/UI/Popup/CreatorNode.h"

#include <deque>
#include <map>

/// How the popup of a key is made, and which packages it needs first.
struct PopupEntry {
    enum class Mode {
        WaitRequired, // the queue waits for the packages
        WaitCanSkip,  // so it does, but the player may give up waiting
        Placeholder   // opens at once; the dialog shows a placeholder until its art is there
    };
    struct Package {
        std::string type;
        Value key;
    };

    /// Null when it cannot be made now: then nothing opens, and the owner is told that it closed.
    std::function<std::shared_ptr<CreatorNode>(const std::string& key, const Value& data)> create;
    std::vector<Package> packages; // its own first
    Mode mode = Mode::WaitRequired;
};

/// Opens popups by key: at once, or one after the other.
///
/// Whoever opens one is told exactly once how it ended: with the popup's result when it closed, or by the
/// callback's `dropped` when it never opened.
class PopupController {
public:
    static PopupController& getInstance() { return Singles::get<PopupController>(); }

    void mergePopupConfig(const std::string& key, PopupEntry entry);
    const PopupEntry* getPopupDialogConfig(std::string_view key) const;
    /// The popup waits for this package from now on.
    void changeDownloadKey(const std::string& key, Value package);

    /// Opens beside what is open already.
    void popupDialogDirectly(const std::string& key, const Value& data = {}, Once<Value> closed = {});
    /// Waits until the queue reaches it: behind all others, or before them.
    void addDialogToPopupTail(const std::string& key, const Value& data = {}, Once<Value> closed = {});
    void addDialogToPopupFront(const std::string& key, const Value& data = {}, Once<Value> closed = {});

    /// The open popup of the key, or null.
    std::shared_ptr<CreatorNode> getDialogByKey(std::string_view key) const;
    /// Open or waiting.
    bool checkPopupListHasAct(std::string_view key) const;
    int getDialogCount() const;
    /// Something of the queue is opening or open.
    bool isPopupProcessing() const { return current_.has_value(); }
    /// Runs each time the queue has run empty.
    void setPopupEndCallback(std::function<void()> ended) { ended_ = std::move(ended); }

    /// While it is off, waiting popups stay where they are.
    void setPopupState(bool on);
    /// Drops what waits under the key.
    void clearPopupDialog(std::string_view key);
    /// Drops all that waits; what is open stays.
    void clearPopupList();
    /// Also forgets the popup that the queue is opening, and closes none.
    void clear();
    /// After a login: as clear(), and popups may open again.
    void reset();
    /// Sets the waiting popups aside, and puts them back before those that came since.
    void savePopupList();
    void recoverSavedList();

    /// Fetches the packages that are missing; `done` says whether all are there.
    void downloadMultiThenCallback(std::vector<PopupEntry::Package> packages, Once<bool> done);

private:
    friend class Singles;
    PopupController() = default;

    struct Request {
        std::string key;
        Value data;
        Once<Value> closed;
        int number = 0;
    };
    void next();
    void open(Request request, bool isQueued);
    void build(const Request& request, bool isQueued);
    void ended(int number, bool isQueued);

    std::map<std::string, PopupEntry, std::less<>> entries_;
    std::deque<Request> waiting_, saved_;
    std::optional<int> current_; // the number of the queue's popup that opens or is open
    std::vector<std::pair<int, std::weak_ptr<CreatorNode>>> dialogs_;
    int numbers_ = 0;
    bool on_ = true, nextIsDue_ = false;
    std::function<void()> ended_;
};
