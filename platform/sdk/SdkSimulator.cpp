/*
 * Records each call, then takes its outcome from a mood and its data from a table of replies.
 * call() and ask() share that path, but call() hands the result to the Scheduler while ask()
 * returns it at once. A mood set for one operation takes precedence over the general one.
 */
#include "platform/sdk/SdkSimulator.h"

#include "engine/core/Scheduler.h"
#include "platform/Secrets.h"

#include <utility>

namespace {

constexpr size_t kMostCalls = 500;

} // namespace

SdkSimulator& SdkSimulator::of(Kind kind)
{
    return dynamic_cast<SdkSimulator&>(Sdk::of(kind));
}

void SdkSimulator::call(const std::string& operation, const Value& arguments, Answer answer)
{
    // Recorded before the mood is looked at, so failed, silent and unanswered calls also show up
    // in calls().
    Call& entry = record(operation, arguments);
    Mood mood = moodFor(operation);
    if (mood == Mood::Silent) entry.answer = std::move(answer);
    if (mood == Mood::Silent || !answer) return;
    bool succeeds = mood == Mood::Succeed;
    // Worked out now, from the unmasked arguments: a setReply() made before the Scheduler runs the
    // answer comes too late for this call.
    Value reply = succeeds ? replyTo(operation, arguments) : Value();
    Scheduler::shared().after(0, [=, answer = std::move(answer)] { answer(succeeds, reply); });
}

Value SdkSimulator::ask(const std::string& operation, const Value& arguments)
{
    record(operation, arguments);
    return moodFor(operation) == Mood::Succeed ? replyTo(operation, arguments) : Value();
}

void SdkSimulator::setMood(Mood mood)
{
    mood_ = mood;
    // An exception for one operation has to be set after the general mood, or it is lost here.
    moods_.clear();
}

void SdkSimulator::setReplyOnce(const std::string& operation, Value reply)
{
    setReply(operation, Value::function([reply](const Value&) mutable { return std::exchange(reply, {}); }));
}

int SdkSimulator::count(std::string_view operation) const
{
    return static_cast<int>(std::count_if(calls_.begin(), calls_.end(),
                                          [=](const Call& call) { return call.operation == operation; }));
}

SdkSimulator::Mood SdkSimulator::moodFor(const std::string& operation) const
{
    auto place = moods_.find(operation);
    return place == moods_.end() ? mood_ : place->second;
}

Value SdkSimulator::replyTo(const std::string& operation, const Value& arguments) const
{
    auto place = replies_.find(operation);
    if (place == replies_.end()) return {};
    return place->second.isFunction() ? place->second(arguments) : place->second;
}

SdkSimulator::Call& SdkSimulator::record(const std::string& operation, const Value& arguments)
{
    // The 501st call pushes out the oldest, with the answer a silent call may have left there, so
    // count() sees 500 at most.
    if (calls_.size() == kMostCalls) calls_.pop_front();
    return calls_.emplace_back(Call{operation, masked(arguments), {}});
}
