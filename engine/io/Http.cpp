/*
 * Queues requests and carries them out with curl's multi interface, a little in each call of
 * poll(). A Transfer goes from Waiting to Running in begin(), which either takes an Answer from
 * the source or opens a curl handle, and to Ended in end(). Both ways pass their bytes through
 * write(), so limits and files work alike. tell() runs the callbacks last, outside of curl, and
 * drops what has ended. The Library must outlive the transfers, whose handles belong to its multi
 * handle.
 */
#include "engine/io/Http.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/io/Authorities.h"
#include "engine/io/Files.h"
#include "engine/io/LocalPorts.h"

#include <curl/curl.h>
#include <openssl/ssl.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <set>

namespace fs = std::filesystem;

namespace {

constexpr int kParallel = 16;
constexpr double kPatience = 10; // real seconds that frames of virtual time wait for a transfer
constexpr uint64_t kMostInMemory = 32 << 20;

bool isSecure(std::string_view url)
{
    return toLower(std::string(url.substr(0, 6))) == "https:";
}

std::string_view withoutScheme(std::string_view url)
{
    size_t host = url.find("://");
    return url.substr(host == url.npos ? 0 : host + 3);
}

bool isLocal(std::string_view url)
{
    url = withoutScheme(url);
    return url.starts_with("127.0.0.1") || url.starts_with("localhost") || url.starts_with("[::1]");
}

// A server listed with port 0 has no port yet; beginWaiting() holds its requests back until it has
// one.
bool isAwaited(std::string_view url)
{
    return std::ranges::any_of(LocalPorts::all(), [server = withoutScheme(url)](const auto& entry) {
        return entry.second == 0 && server.starts_with(entry.first);
    });
}

} // namespace

struct Http::Library {
    CURLM* multi;
    int connections = 0;   // so many were needed at once
    double connected = -1; // when the last of them was begun, in real time

    Library()
    {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        multi = curl_multi_init();
        curl_multi_setopt(multi, CURLMOPT_MAXCONNECTS, long{kParallel});
    }
    ~Library()
    {
        curl_multi_cleanup(multi);
        curl_global_cleanup();
    }
};

// While it is Running, either `easy` or `answer` is set. curl keeps pointers to the object and to
// its members, so it stays at one address, on the heap, until close().
struct Http::Transfer {
    Request request;
    Headers headers;
    std::string path; // empty: into the reply's body
    Done done;
    std::function<void(double, double)> progress;
    double timeout = kTimeout;
    uint64_t most = kMostInMemory;

    State state = State::Waiting;
    Reply reply;
    // `told` is what `received` was at the last call of `progress`, so tell() stays silent when
    // nothing new came.
    uint64_t received = 0, total = 0, told = 0;
    double moved = 0;             // when something arrived last, on the game's clock
    double began = 0;             // in real time
    std::optional<Answer> answer; // of the source, in place of the network's

    CURLM* multi = nullptr;
    CURL* easy = nullptr;
    curl_slist *lines = nullptr, *places = nullptr;
    FILE* file = nullptr;
    char reason[CURL_ERROR_SIZE] = "";

    ~Transfer() { close(); }

    std::string partPath() const { return path + ".part"; }

    // Takes the next bytes from curl or from an answer. False ends the transfer, with the reason
    // already in `reply.error`.
    bool write(const char* bytes, size_t size)
    {
        moved = Clock::now();
        received += size;
        // The length is known once the headers are in. curl gives -1 when the server names none,
        // which becomes 0.
        if (easy && total == 0) {
            curl_off_t length = 0;
            curl_easy_getinfo(easy, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
            total = static_cast<uint64_t>(std::max<curl_off_t>(0, length));
        }
        if (received > most) {
            reply.error = format("larger than %llu bytes", static_cast<unsigned long long>(most));
            return false;
        }
        if (path.empty()) {
            reply.body.append(bytes, size);
            return true;
        }
        if (!file) {
            std::error_code ignored;
            fs::create_directories(fs::path(path).parent_path(), ignored);
            file = fopen(partPath().c_str(), "wb");
        }
        if (file && fwrite(bytes, 1, size, file) == size) return true;
        reply.error = "cannot write " + path;
        return false;
    }

    /// `fault` is empty when everything arrived.
    void end(std::string_view fault)
    {
        // The first fault stays. When write() stops a download that is too large, curl reports
        // only a failed write, and that must not hide the real reason.
        if (reply.error.empty()) reply.error = fault;
        if (reply.error.empty() && (reply.status < 200 || reply.status > 299))
            reply.error = format("status %d", reply.status);
        if (reply.good() && !path.empty()) keepFile();
        close();
        state = State::Ended;
    }

    void keepFile()
    {
        // Without any bytes write() never opened the file, so it is made here.
        if (!file) write("", 0); // an empty one
        // Closing writes out what is still buffered and can fail, so it comes before the rename.
        // With `file` null, close() leaves the finished file alone.
        bool isWhole = file && fclose(file) == 0;
        file = nullptr;
        if (isWhole && rename(partPath().c_str(), path.c_str()) == 0) return;
        remove(partPath().c_str());
        reply.error = "cannot write " + path;
    }

    // Can be called repeatedly, as it clears what it frees. The handle leaves `multi` before it is
    // cleaned up, and the lists go after it, since curl doesn't copy them.
    void close()
    {
        if (easy) {
            curl_multi_remove_handle(multi, easy);
            curl_easy_cleanup(easy);
            curl_slist_free_all(lines);
            curl_slist_free_all(places);
            easy = nullptr;
            lines = places = nullptr;
        }
        // A file still open here was not finished by keepFile(), so its part is thrown away.
        if (file) {
            fclose(file);
            file = nullptr;
            remove(partPath().c_str());
        }
    }

    void onEnd(CURLcode code)
    {
        long status = 0;
        curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
        reply.status = static_cast<int>(status);
        end(code == CURLE_OK ? "" : *reason ? reason : curl_easy_strerror(code));
    }

    void takeAnswer()
    {
        reply.status = answer->reply.status;
        reply.error = answer->reply.error;
        // Set before write(), which has no curl handle to ask for the length.
        total = answer->reply.body.size();
        write(answer->reply.body.data(), answer->reply.body.size());
        end("");
    }

    void open(CURLM* owner);
};

void Http::Transfer::open(CURLM* owner)
{
    multi = owner;
    easy = curl_easy_init();
    // curl reads each value as the exact type that the option expects, hence 1L and the casts. It
    // copies the URL but not the body of a post, which `request` must keep until close().
    auto set = [this](CURLoption option, auto value) { curl_easy_setopt(easy, option, value); };
    set(CURLOPT_URL, request.url.c_str());
    set(CURLOPT_PRIVATE, static_cast<void*>(this));
    set(CURLOPT_ERRORBUFFER, reason);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, isSecure(request.url) ? "https" : "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 5L);
    set(CURLOPT_CAPATH, nullptr); // those that are read already serve
    set(CURLOPT_CAINFO, nullptr);
    set(CURLOPT_CA_CACHE_TIMEOUT, 0L); // or later connections would keep the first one's
    // set1 adds a reference to the store, so freeing one connection's context doesn't free what
    // the others share.
    curl_ssl_ctx_callback trust = [](CURL*, void* context, void*) {
        SSL_CTX_set1_cert_store(static_cast<SSL_CTX*>(context), Authorities::store());
        return CURLE_OK;
    };
    set(CURLOPT_SSL_CTX_FUNCTION, trust);
    if (isLocal(request.url)) set(CURLOPT_PROXY, "");
    if (path.empty()) set(CURLOPT_ACCEPT_ENCODING, "");
    if (request.isPost) {
        set(CURLOPT_POST, 1L);
        set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
        set(CURLOPT_POSTFIELDS, request.body.data());
    }
    for (const auto& [name, value] : headers) {
        std::string line = name + ": " + value;
        // A line break would let one header become several, so such a header is left out.
        if (line.find_first_of("\r\n") == line.npos) lines = curl_slist_append(lines, line.c_str());
    }
    set(CURLOPT_HTTPHEADER, lines);
    for (const auto& [place, port] : LocalPorts::all())
        places = curl_slist_append(places, (place + ":127.0.0.1:" + std::to_string(port)).c_str());
    set(CURLOPT_CONNECT_TO, places);

    // Returning another count than it was given makes curl abort the transfer.
    curl_write_callback receive = [](char* bytes, size_t, size_t size, void* transfer) -> size_t {
        return static_cast<Transfer*>(transfer)->write(bytes, size) ? size : 0;
    };
    set(CURLOPT_WRITEFUNCTION, receive);
    set(CURLOPT_WRITEDATA, static_cast<void*>(this));
    curl_multi_add_handle(multi, easy);
}

Http& Http::shared()
{
    static Http http;
    return http;
}

Http::Http() : library_(std::make_unique<Library>()) {}

Http::~Http()
{
    // Transfers take their handles out of the multi handle as they close, so they go while the
    // Library still exists.
    transfers_.clear();
}

Http::Id Http::add(std::unique_ptr<Transfer> transfer)
{
    // Only queues; beginWaiting() starts transfers in the order of their ids, which is the order
    // of the calls.
    transfers_[++last_] = std::move(transfer);
    return last_;
}

Http::Id Http::get(std::string_view url, Done done)
{
    auto transfer = std::make_unique<Transfer>();
    transfer->request.url = url;
    transfer->done = std::move(done);
    return add(std::move(transfer));
}

Http::Id Http::post(std::string_view url, std::string_view body, Headers headers, Done done)
{
    auto transfer = std::make_unique<Transfer>();
    transfer->request = {std::string(url), std::string(body), true};
    transfer->headers = std::move(headers);
    transfer->done = std::move(done);
    return add(std::move(transfer));
}

Http::Id Http::download(std::string_view url, std::string path, Download options)
{
    auto transfer = std::make_unique<Transfer>();
    transfer->request.url = url;
    transfer->path = std::move(path);
    transfer->done = std::move(options.done);
    transfer->progress = std::move(options.progress);
    transfer->timeout = options.timeout;
    transfer->most = options.most;
    return add(std::move(transfer));
}

void Http::cancel(Id id)
{
    // Out of the map first, so that tell() finds the id gone and calls neither callback.
    auto node = transfers_.extract(id);
    if (node) node.mapped()->close(); // deliver() may hold it still
}

void Http::cancelAll()
{
    while (!transfers_.empty()) cancel(transfers_.begin()->first);
}

void Http::poll()
{
    // serve() comes first, so that bytes which have just arrived reset the silence that
    // endOnTime() measures. An answer without delay can begin and end within the same poll().
    serve();
    endOnTime();
    while (Clock::isVirtual() && isServing(kPatience)) {
        curl_multi_poll(library_->multi, nullptr, 0, 50, nullptr);
        serve();
    }
    tell();
}

void Http::pollFor(double seconds)
{
    double end = Clock::real() + seconds;
    serve();
    for (double left = seconds; left > 0 && !isIdle() && !has(State::Ended); left = end - Clock::real()) {
        // A transfer that waits for its turn has no socket to wake curl_multi_poll(), so it is
        // looked after every millisecond. Otherwise the sleep may last all the time left: 0.25 s
        // become 250 ms.
        double most = has(State::Waiting) ? std::min(left, 0.001) : left;
        curl_multi_poll(library_->multi, nullptr, 0, std::max(1, static_cast<int>(most * 1000)), nullptr);
        serve();
    }
}

bool Http::has(State state) const
{
    return std::any_of(transfers_.begin(), transfers_.end(),
                       [state](const auto& entry) { return entry.second->state == state; });
}

/// Whether the network still works on a transfer that is younger than this, in real seconds.
bool Http::isServing(double age) const
{
    // Transfers that the source answers have no `easy` and are not waited for.
    double oldest = Clock::real() - age;
    return std::any_of(transfers_.begin(), transfers_.end(), [oldest](const auto& entry) {
        return entry.second->easy && entry.second->began > oldest;
    });
}

void Http::serve()
{
    // Bounds the time taken from a frame: no new round begins after 2 ms. Another round comes only
    // if a transfer ended, as its place may go to a waiting one.
    double end = Clock::real() + 0.002;
    bool hasEnded = true;
    beginWaiting();
    while (hasEnded && Clock::real() < end) {
        hasEnded = false;
        int count = 0;
        curl_multi_perform(library_->multi, &count);
        while (CURLMsg* message = curl_multi_info_read(library_->multi, &count)) {
            Transfer* transfer = nullptr;
            curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
            // The result is read before onEnd() runs, because removing the handle makes the
            // message invalid.
            transfer->onEnd(message->data.result);
            hasEnded = true;
        }
        if (hasEnded) beginWaiting();
    }
}

void Http::beginWaiting()
{
    int running = 0;
    std::set<std::string_view> paths; // one file is written by one transfer at a time
    for (const auto& [id, transfer] : transfers_) {
        if (transfer->state != State::Running) continue;
        if (transfer->easy) ++running;
        paths.insert(transfer->path);
    }
    for (const auto& [id, transfer] : transfers_) {
        // Answered transfers have no curl handle and take none of these places.
        if (running >= kParallel) return;
        if (transfer->state != State::Waiting) continue;
        // The certificates must be there before the first secure connection. With a source or in
        // virtual time nobody waits for them here.
        if (isSecure(transfer->request.url) && !source_ && !Authorities::areRead() && !Clock::isVirtual())
            continue;
        if (!source_ && isAwaited(transfer->request.url)) continue;
        // A second download to the same path stays Waiting until the first has ended, as both
        // would write the same part file.
        if (!transfer->path.empty() && !paths.insert(transfer->path).second) continue;
        // Fewer running than `connections` suggests that an open connection can be used again.
        // With two counted and two running, a third needs a new one; if that must wait, so do all
        // behind it, hence no `continue`.
        if (running >= library_->connections && !mayConnect()) return;
        begin(*transfer);
        if (transfer->easy) ++running;
    }
}

/// A new connection takes some milliseconds of work: each has a frame of its own.
bool Http::mayConnect()
{
    constexpr double kApart = 1 / 60.0;
    double now = Clock::real();
    if (source_ || Clock::isVirtual()) return true;
    // `connected` begins at -1, so the first connection never waits. Later ones keep a sixtieth of
    // a second between them.
    if (library_->connected >= 0 && now < library_->connected + kApart) return false;
    library_->connected = now;
    ++library_->connections;
    return true;
}

void Http::begin(Transfer& transfer)
{
    transfer.state = State::Running;
    // Silence is counted from here, not from the time spent in the queue.
    transfer.moved = Clock::now();
    transfer.began = Clock::real();
    // The source is asked once for each transfer; when it returns nothing, the network is used.
    if (source_) transfer.answer = source_(transfer.request);
    if (!transfer.answer) transfer.open(library_->multi);
}

void Http::endOnTime()
{
    for (const auto& [id, transfer] : transfers_) {
        if (transfer->state != State::Running) continue;
        // What counts is the time since the last bytes, not the whole duration: with a timeout of
        // 15, a slow download that gets some every 10 seconds goes on. An answer is bound by it as
        // well, so one with a delay of 20 times out.
        double silence = Clock::now() - transfer->moved;
        if (transfer->answer && silence >= transfer->answer->delay)
            transfer->takeAnswer();
        else if (silence > transfer->timeout)
            transfer->end("timed out");
    }
}

void Http::tell()
{
    // Callbacks may add or cancel transfers and so change the map. The copy keeps the loop valid
    // and each transfer alive until its callback has returned.
    std::vector<std::pair<Id, std::shared_ptr<Transfer>>> all(transfers_.begin(), transfers_.end());
    for (const auto& [id, transfer] : all) {
        if (!transfers_.contains(id)) continue; // cancelled by another's callback
        if (transfer->progress && transfer->received != transfer->told) {
            transfer->told = transfer->received;
            errors::guard("progress of a transfer", [&transfer = transfer] {
                transfer->progress(static_cast<double>(transfer->received),
                                   static_cast<double>(transfer->total));
            });
        }
        // `progress` may have cancelled this transfer; then erase() finds nothing and `done` is
        // not called. Erasing before `done` also means that isIdle() no longer counts it when the
        // callback asks.
        if (transfer->state != State::Ended || !transfers_.erase(id)) continue;
        if (transfer->done)
            errors::guard("end of a transfer", [&transfer = transfer] { transfer->done(transfer->reply); });
    }
}
