#pragma once

#include "engine/core/Asked.h"
#include "engine/core/Singles.h"
#include "src/Ports/Packages.h"
#include "src/UI/Popup/CreatorNode.h"

#include <deque>
#include <map>

/// How the popup of a key is made, and which packages it needs first.
struct PopupEntry {
    enum class Mode {
        WaitRequired, // the popup waits for its packages
        WaitCanSkip,  // the same, but the player may cancel the wait
        Placeholder   // opens at once; the dialog shows a placeholder until its art is there
    };
    using Package = Ports::Packages::Package;

    /// Makes the dialog. If it returns null, no popup opens and the close callback is called.
    std::function<std::shared_ptr<CreatorNode>(const std::string& key, const Value& data)> create;
    std::vector<Package> packages; // its own first
    Mode mode = Mode::WaitRequired;
    /// More packages, when they depend on what the popup is to show.
    std::function<std::vector<Package>(const Value& data)> packagesFor;
};

/// Beside what is open already, or in the queue.
enum class OpenStyle { AtOnce = 1, Tail, Front };

/// Opens popups by key: at once, or one after the other.
///
/// The caller's callback ends exactly once: it is called with the popup's result when it closed, or with null
/// when it could not open; its `dropped` runs instead when the popup was cleared from the queue unseen.
class PopupController : public Single<PopupController> {
public:
    PopupController();

    /// For Popup lines: the entry holds in every run. Throws when the key has one already.
    static void declare(const std::string& key, PopupEntry entry);
    /// An entry for this run, for popups whose keys the server decides.
    void mergePopupConfig(const std::string& key, PopupEntry entry);
    const PopupEntry* getPopupDialogConfig(std::string_view key) const;
    std::vector<std::string> keys() const;
    /// Called with the key of each popup that opens, for tools that watch a run.
    std::function<void(const std::string& key)> opened;
    /// The popup waits for this package from now on.
    void changeDownloadKey(const std::string& key, Value package);

    void open(OpenStyle style, const std::string& key, const Value& data = {}, Once<Value> closed = {});
    /// Opens beside what is open already.
    void popupDialogDirectly(const std::string& key, const Value& data = {}, Once<Value> closed = {});
    /// Queues the popup, at the tail or at the head.
    void addDialogToPopupTail(const std::string& key, const Value& data = {}, Once<Value> closed = {});
    void addDialogToPopupFront(const std::string& key, const Value& data = {}, Once<Value> closed = {});

    /// The open popup of the key, or null. Dialogs that were shown without the queue are found too.
    std::shared_ptr<CreatorNode> getDialogByKey(std::string_view key) const;
    /// All dialogs on the screen, the latest last.
    std::vector<std::shared_ptr<CreatorNode>> openDialogs() const;
    /// Whether the player is in a window that he has opened. What answers him must then be asked for too, or
    /// it waits until he closes that.
    bool isInOwnWindow() const;
    /// Whether the key's popup is open, queued, or waits for its packages.
    bool checkPopupListHasAct(std::string_view key) const;
    /// Of open and waiting popups. An advert or the loading mark counts as one.
    int getDialogCount() const;
    /// Whether a queued popup is opening or open.
    bool isPopupProcessing() const { return current_.has_value(); }
    /// Called once, when getDialogCount() is 0 and what has been won is paid.
    void setPopupEndCallback(Once<> ended);

    /// Switches the queue on or off. While it is off, queued popups wait.
    void setPopupState(bool on);
    /// Drops the queued popups of the key.
    void clearPopupDialog(std::string_view key);
    /// Drops all queued popups; open ones stay.
    void clearPopupList();
    /// As clearPopupList(), and also cancels waits for packages.
    void clear();
    /// After a login: as clear(), and popups may open again.
    void reset();
    /// Sets the waiting popups aside, and puts them back before those that came since.
    void savePopupList();
    void recoverSavedList();

    /// Fetches the packages that are missing; `done` says whether all are there.
    void downloadMultiThenCallback(std::vector<PopupEntry::Package> packages, Once<bool> done);
    /// The same behind the loading mark, which the player may close when `canSkip`.
    void waitForPackages(const std::vector<PopupEntry::Package>& packages, bool canSkip, Once<bool> done);

    /// Dialogs call these when they appear and when they leave.
    void showActions(CreatorNode& dialog);
    void hideActions(CreatorNode& dialog);

private:
    struct Request {
        std::string key;
        Value data;
        Once<Value> closed;
        int number = 0;
        std::vector<Handle<CreatorNode>> over; // the dialogs that were open when it was asked for
        bool isAskedFor = Asked::now();
    };
    /// Whether nothing is shown above the window that the request comes from.
    bool isDue(const Request& request) const;
    void next();
    void goOn();
    void open(const Request& request);
    void build(const Request& request);
    void fail(const Request& request);
    void ended(std::optional<int> number);

    std::map<std::string, PopupEntry, std::less<>> entries_;
    std::deque<Request> waiting_, saved_;
    std::map<int, std::string> fetching_; // keys of the requests that wait for packages, by number
    std::optional<int> current_;          // the number of the queue's popup that opens or is open
    Handle<CreatorNode> currentDialog_;   // once it is open
    std::vector<Handle<CreatorNode>> dialogs_;
    std::map<int, Once<bool>> downloads_; // callbacks that wait for packages
    int numbers_ = 0;
    bool on_ = true, nextIsDue_ = false;
};
