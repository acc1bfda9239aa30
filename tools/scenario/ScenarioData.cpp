/*
 * Prepares the device and the client's data store for a scenario, and compares the data store with
 * what a line wants. The steps write straight to shared objects of the client's process, so some
 * of them work before the client starts. The expectation reads its wanted value with nulls kept as
 * a marker, lets difference() collect what deviates, and throws that text. matches() also serves
 * the checks of sent messages.
 */
#include "engine/core/Json.h"
#include "engine/io/Store.h"
#include "platform/Device.h"
#include "platform/sdk/SdkSimulator.h"
#include "platform/sdk/SignInSimulator.h"
#include "src/Model/DataCenter.h"
#include "src/Network/Keeper.h"
#include "src/Ports/DeepLink.h"
#include "tools/scenario/Matching.h"
#include "tools/scenario/Scenario.h"

#include <stdexcept>

// Compares downwards from the wanted side: entries that are found but not wanted are ignored at
// each depth, and anything other than a table must be the same. {"a": 1, "b": 2} matches {"a": 1},
// but not the other way round.
bool matches(const Value& found, const Value& wanted)
{
    // The length is given because a plain C string would end at the zero byte and leave an empty
    // text.
    static const Value kMissing(std::string_view("\0", 1));
    // This has to come before the comparison of texts, as the marker asks for absence and not for
    // a value.
    if (wanted.sameAs(kMissing)) return !found.exists();
    if (!wanted.isTable()) return found.sameAs(wanted);
    if (!found.isTable()) return false;
    for (const auto& [key, value] : wanted.fields())
        if (!matches(found[key], value)) return false;
    return true;
}

namespace {

/// The entries that are not as wanted, as ".progress is 13".
std::string difference(const Value& found, const Value& wanted)
{
    // Walks down to the entries that deviate and puts their keys in front on the way back. If
    // progress is 13 instead of 12, and x within left is 2 instead of 1, the result is ".progress
    // is 13, .left.x is 2".
    if (matches(found, wanted)) return "";
    if (!found.isTable() || !wanted.isTable())
        return " is " + (found.exists() ? json::write(found) : "missing");
    std::string differences;
    for (const auto& [key, value] : wanted.fields())
        if (std::string inner = difference(found[key], value); !inner.empty())
            differences += (differences.empty() ? "." : ", .") + key.toText() + inner;
    return differences;
}

void expectData(Scenario&, Scenario::Line& line)
{
    std::string path = line.word();
    Value wanted = line.valueWithNulls();
    std::string found = difference(DataCenter::roots().at(path), wanted);
    if (!found.empty()) throw std::runtime_error(path + found);
}

const bool dataSteps = [] {
    const auto add = Scenario::addStep;
    add("device", "device NAME: the device profile; before start",
        [](Scenario&, Scenario::Line& line) { Device::shared().use(line.word()); });
    add("store", "store KEY VALUE: a value in the device's own store; before start",
        [](Scenario&, Scenario::Line& line) {
            // The key is taken in a statement of its own, since the order in which a call's
            // arguments are evaluated is not fixed, and the value must be read second.
            std::string key = line.word();
            Store::shared().set(key, line.value());
        });
    add("set", "set PATH VALUE: writes to the data store", [](Scenario&, Scenario::Line& line) {
        std::string path = line.word();
        Value value = line.value();
        // Tables below "user." go through Keeper, which gets the path without these five
        // characters: "user.bag" becomes "bag". Other values are set directly.
        bool isToldByServer = path.starts_with("user.") && value.isTable();
        isToldByServer ? Keeper::replace({{path.substr(5), value}}) : DataCenter::set(path, value);
    });
    add("merge", "merge PATH VALUE: merges into a table of the data store",
        [](Scenario&, Scenario::Line& line) {
            std::string path = line.word();
            DataCenter::mergeAt(path, line.value());
        });
    add("link", "link TEXT: a link opens the game, as \"gift_welcome\"",
        [](Scenario& s, Scenario::Line& line) {
            // The reply is laid ready first. A running client is then made to look for it, while
            // one that is off can find it after its start.
            SdkSimulator::of(Sdk::Kind::Attribution).setReplyOnce("takeDeepLink", line.word());
            if (s.isRunning()) Ports::DeepLink::tryCheckOut();
        });
    add("account", "account PLATFORM ID: the player is signed in there (fb, google, apple, samsung)",
        [](Scenario&, Scenario::Line& line) {
            std::string platform = line.word();
            SignInSimulator::signIn(platform, line.word());
        });
    Scenario::addExpectation("data", "data PATH VALUE: of a table, at least these entries; null is missing",
                             expectData);
    return true;
}();

} // namespace
