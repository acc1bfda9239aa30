/*
 * Carries messages between a client and a game server in one process, through two queues per
 * connection whose parcels fall due on the game's clock. Writing parses the client's bytes and
 * queues the messages; they reach the server, and its replies the client, when the client polls.
 * Either the network or the client's end can finish a connection, which then reports itself
 * closed.
 */
#include "server/LocalNetwork.h"

#include "engine/core/Clock.h"
#include "server/SpoiltReply.h"

#include <algorithm>
#include <utility>

/// One connection. The client's end may outlive the network and the server.
class LocalNetwork::Wire : public std::enable_shared_from_this<Wire> {
public:
    explicit Wire(LocalNetwork& network) : network_(&network) {}

    // Separate from the constructor, since weak_from_this() is empty until a shared_ptr owns the
    // wire.
    void open()
    {
        guest_ = network_->server_->enter(
            [wire = weak_from_this()](std::string_view command, const Value& fields) {
                // The wire owns the guest, so a strong pointer here could keep both alive in a
                // circle. Replies to a wire that is gone are dropped.
                if (auto self = wire.lock()) self->reply(command, fields);
            });
    }

    void write(const std::string& bytes)
    {
        if (!network_) return;
        reader_.add(bytes);
        while (auto message = reader_.next()) {
            network_->sent.push_back(message->deepCopy()); // the server may change its own
            toServer_.push_back({Clock::now() + network_->delay_, *message});
        }
    }

    void toClient(double delay, std::string bytes)
    {
        double due = Clock::now() + network_->delay_ + delay;
        // Without keepsOrder, parcels are sorted by due time: among those due at 1 and 5, one due
        // at 3 goes between. With it, 3 is raised to 5 and the parcel goes last, behind its equal.
        if (network_->keepsOrder && !toClient_.empty()) due = std::max(due, toClient_.back().due);
        auto later = std::find_if(toClient_.begin(), toClient_.end(),
                                  [due](const auto& parcel) { return parcel.due > due; });
        toClient_.insert(later, {due, std::move(bytes)});
    }

    Line::State poll(std::string& received)
    {
        if (network_ && network_->server_->isGone(*guest_)) end();
        // Handling a message may lead to end(), so network_ is tested again on each turn. This
        // queue comes first, so that a reply without latency still goes out in the same poll.
        while (network_ && isDue(toServer_)) {
            Value message = std::move(toServer_.front().content);
            toServer_.pop_front();
            network_->server_->receive(*guest_, message);
        }
        while (network_ && isDue(toClient_)) {
            received += toClient_.front().content;
            toClient_.pop_front();
        }
        return network_ ? Line::State::Open : Line::State::Closed;
    }

    void end()
    {
        network_ = nullptr;
        guest_.reset();
    }
    bool hasEnded() const { return !network_; }
    bool isLate() const
    {
        // With an unchanged latency, an ordinary parcel is due at most that long from now. One
        // held back by 2 more seconds therefore counts as late for its first 2 seconds.
        return network_ && !toClient_.empty() && toClient_.front().due > Clock::now() + network_->delay_;
    }

private:
    template <class Content>
    struct Parcel {
        double due;
        Content content;
    };

    template <class Content>
    static bool isDue(const std::list<Parcel<Content>>& parcels)
    {
        return !parcels.empty() && parcels.front().due <= Clock::now() + 1e-9;
    }

    void reply(std::string_view command, const Value& fields)
    {
        Fault fault;
        // Taking the fault out of the map makes it strike one reply only.
        if (auto found = network_->faults_.extract(std::string(command))) fault = found.mapped();
        if (fault.isLost) return;
        Value told = fault.spoils ? SpoiltReply(fields, *fault.spoils).fields : fields;
        if (network_->meddle) told = network_->meddle(std::string(command), told);
        std::string bytes = Messages::write(command, told);
        // The flag counts as 0 or 1, so the loop runs once or twice.
        for (int i = 0; i <= fault.isDouble; ++i) toClient(fault.delay, bytes);
    }

    LocalNetwork* network_; // null once the line is broken
    std::shared_ptr<Guest> guest_;
    Messages::Reader reader_;
    std::list<Parcel<Value>> toServer_;
    std::list<Parcel<std::string>> toClient_;
};

Line::Maker LocalNetwork::lines()
{
    return [this](const std::string&, int) { return open(); };
}

std::unique_ptr<Line> LocalNetwork::open()
{
    struct End : Line {
        std::shared_ptr<Wire> wire;

        ~End() override
        {
            if (wire) wire->end();
        }
        State poll(std::string& received) override { return wire ? wire->poll(received) : State::Closed; }
        void write(const std::string& bytes) override { wire->write(bytes); }
        std::string fault() const override { return wire ? "the line broke" : "nobody answers"; }
    };
    auto end = std::make_unique<End>();
    // An end without a wire stands for a refused connection: its first poll says Closed.
    if (!isUp_) return end;
    end->wire = std::make_shared<Wire>(*this);
    end->wire->open();
    wires_.remove_if([](const auto& wire) { return wire.expired(); });
    wires_.push_back(end->wire);
    return end;
}

void LocalNetwork::breakLines()
{
    // The list is taken out of the member first, so nothing that end() sets off can change it
    // during the loop.
    for (const auto& weak : std::exchange(wires_, {}))
        if (auto wire = weak.lock()) wire->end();
}

void LocalNetwork::setUp(bool isUp)
{
    isUp_ = isUp;
    if (!isUp) breakLines();
}

bool LocalNetwork::isLate() const
{
    return std::any_of(wires_.begin(), wires_.end(), [](const auto& weak) {
        auto wire = weak.lock();
        return wire && wire->isLate();
    });
}

void LocalNetwork::push(std::string_view command, const Value& fields)
{
    // Pushes pass through meddle but not through the faults, which reply() alone applies.
    sendBytes(Messages::write(command, meddle ? meddle(std::string(command), fields) : fields));
}

void LocalNetwork::sendBytes(const std::string& bytes)
{
    for (const auto& weak : wires_) {
        auto wire = weak.lock();
        if (wire && !wire->hasEnded()) wire->toClient(0, bytes);
    }
}
