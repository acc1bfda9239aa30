#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// Transfers over HTTP and HTTPS, driven by the frame loop. Each calls `done` exactly once, in a later frame,
/// unless it is cancelled.
class Http {
public:
    using Id = uint64_t; // 0 is never used
    using Headers = std::vector<std::pair<std::string, std::string>>;
    struct Reply {
        int status = 0;    // 0 when no response came
        std::string error; // empty when everything arrived with a status of 200 to 299
        std::string body;  // of get and post, also when the status tells of a failure

        bool good() const { return error.empty(); }
    };
    using Done = std::function<void(const Reply&)>;

    static Http& shared();
    ~Http();

    Id get(std::string_view url, Done done);
    Id post(std::string_view url, std::string_view body, Headers headers, Done done);

    struct Download {
        std::function<void(double received, double total)>
            progress; // at most once a frame; total 0: not known
        Done done;
        double timeout = kTimeout;
        uint64_t most = 1ull << 30;
    };
    /// Downloads to a full path. The file appears complete or not at all.
    Id download(std::string_view url, std::string path, Download options);

    void cancel(Id id);
    void cancelAll();
    bool isIdle() const { return transfers_.empty(); }

    /// Called by the frame loop. In virtual time it waits for all transfers, though for none longer than ten
    /// real seconds.
    void poll();
    /// Drives transfers until one ends, none is left, or the time is up. Their callbacks run in the next
    /// poll().
    void pollFor(double seconds);

    struct Request {
        std::string url;
        std::string body;
        bool isPost = false;
    };
    struct Answer {
        Reply reply;
        double delay = 0; // seconds until it arrives, on the game's clock
    };
    /// Replaces the network for the requests it returns a response to, so that runs in virtual time repeat
    /// exactly.
    using Source = std::function<std::optional<Answer>(const Request&)>;
    void setSource(Source source) { source_ = std::move(source); }

private:
    static constexpr double kTimeout = 15; // seconds without anything arriving
    enum class State { Waiting, Running, Ended };
    struct Transfer;
    struct Library;

    Http();
    Id add(std::unique_ptr<Transfer> transfer);
    void serve();
    void beginWaiting();
    bool mayConnect();
    void begin(Transfer& transfer);
    bool isServing(double age) const;
    bool has(State state) const;
    void endOnTime();
    void tell();

    std::unique_ptr<Library> library_;
    std::map<Id, std::shared_ptr<Transfer>> transfers_;
    Id last_ = 0;
    Source source_;
};
