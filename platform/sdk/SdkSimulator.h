#pragma once

#include "platform/sdk/Sdk.h"

#include <deque>
#include <map>

/// Stands in for a service: records its calls, and responds as configured.
class SdkSimulator : public Sdk {
public:
    enum class Mood { Succeed, Fail, Silent };
    struct Call {
        std::string operation;
        Value arguments; // without secrets
        Answer answer;   // the callback that a silent service has not called yet
    };

    /// The simulator of this kind. Throws when another service was installed.
    static SdkSimulator& of(Kind kind);

    void call(const std::string& operation, const Value& arguments = {}, Answer answer = {}) override;
    Value ask(const std::string& operation, const Value& arguments = {}) override;

    /// Sets the outcome of all operations, or of one. They succeed by default.
    void setMood(Mood mood);
    void setMood(const std::string& operation, Mood mood) { moods_[operation] = mood; }
    /// Sets the data of a successful operation; a function computes it from the arguments.
    void setReply(const std::string& operation, const Value& reply) { replies_[operation] = reply; }
    /// The same for the next call alone; later ones get null.
    void setReplyOnce(const std::string& operation, Value reply);

    /// The latest calls, oldest first.
    const std::deque<Call>& calls() const { return calls_; }
    int count(std::string_view operation) const;
    void forgetCalls() { calls_.clear(); }

private:
    Mood moodFor(const std::string& operation) const;
    Value replyTo(const std::string& operation, const Value& arguments) const;
    Call& record(const std::string& operation, const Value& arguments);

    Mood mood_ = Mood::Succeed;
    std::map<std::string, Mood> moods_;
    std::map<std::string, Value> replies_;
    std::deque<Call> calls_;
};
