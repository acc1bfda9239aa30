/*
 * Turns a client's message into a command's reply. receive() checks that the guest may ask, runs
 * the command through answer() or answerOnce(), saves the player and only then sends the reply and
 * the pushes; when something throws, the player is restored instead. answer() fixes the order in
 * which a reply is made: the command, the additions of other features, the laid overrides, the
 * numbers.
 */
#include "server/GameServer.h"

#include "engine/core/Clock.h"
#include "engine/core/Digest.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/io/FileFault.h"
#include "server/Command.h"
#include "server/Rewards.h"

#include <cmath>
#include <stdexcept>
#include <utility>

namespace {

constexpr double kLongestSilence = 60; // seconds

// The length is given because a view of the bare literal would stop before the NUL.
const Value kTakenAway(std::string_view("\0", 1));

// Tables are merged, other values replaced: {a: {y: 3}} laid over {a: {x: 1, y: 2}} makes {a: {x:
// 1, y: 3}}.
void layOver(const Value& target, const Value& fields)
{
    for (const auto& [key, value] : fields.fields()) {
        if (value.sameAs(kTakenAway)) {
            target.set(key, {});
        } else if (value.isTable()) {
            if (!target[key].isTable()) target.set(key, Value::table());
            layOver(target[key], value);
        } else {
            target.set(key, value);
        }
    }
}

/// The number of the reply in which the event's state was first told as it is now.
Value stateNumber(Player& player, const Value& id, const Value& state)
{
    Value told = player.of("told_states");
    std::string digest = Digest::sha256(json::write(state));
    // A state first told in reply 7 and unchanged in replies 8 and 9 keeps the number 7. number()
    // has already raised the player's `reply_no` when it is read here.
    if (told[id]["digest"].text() != digest)
        told.set(id, {{"digest", digest}, {"reply_no", player.data["reply_no"]}});
    return told[id]["reply_no"];
}

/// By its number the client sees that a reply comes late. The events' states have one too, so that an old one
/// never takes the place of a newer one.
void number(Player& player, const Value& reply)
{
    player.data.set("reply_no", player.data["reply_no"].number() + 1);
    reply.set("reply_no", player.data["reply_no"]);
    for (const Value& part : {reply, reply["list"][1], reply["blocks"]})
        for (const char* list : {"activity_data", "activity_data_updated"}) {
            if (!part[list].isTable()) continue;
            Value told = Value::table(); // the player's own states stay without a number
            for (const auto& [id, state] : part[list].fields()) {
                Value numbered = state;
                if (state.isTable()) {
                    // Written into the state itself, the number would change the next digest, and
                    // an unchanged state would count as new.
                    numbered = {{"reply_no", stateNumber(player, id, state)}};
                    for (const auto& [name, field] : state.fields()) numbered.set(name, field);
                }
                told.set(id, numbered);
            }
            part.set(list, told);
        }
}

} // namespace

Player& Call::player() const
{
    if (!guest.player) throw std::logic_error(command + " needs a player");
    return *guest.player;
}

Random& Call::random() const
{
    return server.random();
}

int64_t Call::now() const
{
    return static_cast<int64_t>(std::floor(Clock::wall()));
}

Value Call::reply(const Value& own)
{
    // Only the first call takes an override from the queue. A command that has read its amounts
    // through reply() doesn't use up a second one when answer() calls it again.
    if (std::exchange(isReplyFinal_, true)) return own;
    auto& laid = server.laid_[command];
    if (laid.empty()) return own;
    layOver(own, laid.front());
    laid.pop_front();
    return own;
}

Value Call::grant(const Value& descriptor, double multiplier)
{
    Command::Kind kind = Command::find(command)->kind;
    if (kind != Command::Grants && kind != Command::Paid)
        throw std::logic_error(command + " is not declared to grant");
    return Grant::bookAll(*this, descriptor, multiplier);
}

Value Call::refuse(std::string_view reason)
{
    isRefused = true;
    if (!guest.player) return {{"error", reason}};
    return {{"error", reason}, {"coins", player().coins}, {"chips", player().chips}};
}

GameServer::GameServer(const std::string& folder, uint64_t seed)
    : folder_(folder), players_(folder + "/players.db"), random_(seed)
{
}

std::shared_ptr<Guest> GameServer::enter(Guest::Send send)
{
    auto guest = std::make_shared<Guest>(std::move(send));
    guest->heard = Clock::now();
    // The server holds its guests weakly; entries of those who left are dropped when the next one
    // enters.
    guests_.remove_if([](const auto& weak) { return weak.expired(); });
    guests_.push_back(guest);
    return guest;
}

bool GameServer::isGone(const Guest& guest) const
{
    return Clock::now() - guest.heard > kLongestSilence;
}

// Relies on clients of one player sharing one Player object. The guest has to be logged in, as
// null would match all who are not.
void GameServer::kickOthers(const Guest& guest)
{
    for (const auto& weak : guests_) {
        auto other = weak.lock();
        if (other && other.get() != &guest && other->player == guest.player) other->isKicked = true;
    }
}

void GameServer::receive(Guest& guest, const Value& message)
{
    guest.heard = Clock::now();
    std::string name = message[1].text();
    const Command* command = Command::find(name);
    if (!command) return logs::debug("the server knows no command " + name);
    bool isWelcome = guest.player && (!guest.isKicked || name == "keepalive");
    if (!isWelcome && command->kind != Command::Open) {
        logs::debug("not logged in for " + name);
        // A kicked guest still has his player and is welcome with "keepalive", so this goes just
        // one level deep.
        if (guest.player) receive(guest, Value::list({"keepalive"})); // tells him so
        return;
    }

    Call call(*this, guest, name, message[2].isTable() ? message[2] : Value::table());
    Value reply;
    std::string advice =
        "The server can't open your game; " + familiarPath(folder_) + "/server.log says why.";
    bool isDone = errors::guard(name.c_str(), [&] {
        try {
            reply = command->kind == Command::Paid ? answerOnce(call) : answer(call);
        } catch (const DamagedRecord& record) {
            advice = record.advice;
            throw;
        }
        // Inside the guard, so that a save that fails also reverts the player and holds back the
        // reply.
        if (guest.player) players_.save(*guest.player);
    });
    if (!isDone) {
        // A player who cannot be reverted is logged out, so that no later command saves the change.
        if (guest.player && !errors::guard("restore", [&] { players_.restore(*guest.player); }))
            guest.player = nullptr;
        if (command->kind == Command::Open)
            guest.send(name, {{"advice", advice}}); // or he would wait for ever
        return;
    }
    if (reply.exists()) guest.send(name, reply);
    for (const auto& [pushed, fields] : call.pushes_) guest.send(pushed, fields);
}

Value GameServer::answer(Call& call)
{
    // Used up by this one call; the command, the additions and the numbering are all skipped.
    if (auto refusal = refusals_.extract(call.command)) return refusal.mapped();
    const Command& command = *Command::find(call.command);
    call.feature = command.folder;
    Value reply = command.answer(call);
    if (!reply.exists()) return reply;
    if (!call.isRefused) Addition::makeAll(call.command, call, reply);
    // Overrides come after the additions, so that they can change those fields too, and before the
    // numbers, so that the digests cover what is really told.
    Value told = call.reply(reply);
    if (call.guest.player) number(call.player(), told);
    return told;
}

/// The client sends only its latest request again, so the latest reply is all that has to be kept.
Value GameServer::answerOnce(Call& call)
{
    Value latest = call.player().of("answered");
    bool isAgain = call.fields["resend"].boolean() || call.fields["resend"].number() != 0;
    // Removed before the digest is made, which has to be equal for a request and its repetition.
    call.fields.set("resend", {});
    std::string digest = Digest::sha256(json::write(call.fields));
    if (isAgain && latest["command"].text() == call.command && latest["fields"].text() == digest)
        return latest["reply"];
    Value reply = answer(call);
    latest.set("command", call.command);
    latest.set("fields", digest);
    // It lies in the player's data and so is saved together with what the command booked. A
    // repetition gets it with its old `reply_no`, and the command doesn't run again.
    latest.set("reply", reply);
    return reply;
}
