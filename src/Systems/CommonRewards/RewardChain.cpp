/*
 * Walks a fixed row of steps over one reply, where each step either opens its screen or calls the
 * next at once. handleSystem runs the step at an index and hands it a callback for the following
 * index, so the screens come one after the other. Past the last step the caller's callback runs.
 */
#include "src/Systems/CommonRewards/RewardChain.h"

#include "engine/core/Log.h"
#include "src/Ports/Collection.h"
#include "src/Systems/Stamp/StampControl.h"

namespace {

using RewardChain::Options;

void showCards(const Value& reply, std::initializer_list<const char*> leftOut, const Value& params,
               const Once<>& next)
{
    // Only the copy is blanked: the card pack step still needs new_card and card_list_res from the
    // same reply after the wild card step has left them out.
    Value data = reply.deepCopy();
    for (const char* key : leftOut) data.set(key, {});
    params.set("data", data);
    Ports::Collection::popupCollectPackDialog(1, params, next);
}

void check_wild_card(const Value& reply, const Options& options, const Once<>& next)
{
    if (options.skipsCards || !reply["delta_wild_card"]) return next();
    showCards(reply, {"card_list_res", "new_card"},
              {{"from", options.from}, {"is_direct", options.is_direct}}, next);
}

void check_card_pack(const Value& reply, const Options& options, const Once<>& next)
{
    if (options.skipsCards || (!reply["new_card"] && !reply["card_list_res"])) return next();
    showCards(reply, {"delta_wild_card"}, {{"from", options.from}}, next);
}

void check_stamp_pack(const Value& reply, const Options& options, const Once<>& next)
{
    StampControl& stamps = StampControl::getInstance();
    if (!reply["pack_info"] || !stamps.isAvailableWithLevel()) return next();
    stamps.handleStamp(options.flyNode, reply, next);
}

void check_wild_stamp(const Value& reply, const Options& options, const Once<>& next)
{
    StampControl& stamps = StampControl::getInstance();
    bool hasStock = !options.needsWildStampStock || stamps.getWildStampCount() > 0;
    if (!reply["delta_wild_stamp"] || !stamps.isAvailableWithLevel() || !hasStock) return next();
    stamps.useWildStamp(1, reply["delta_wild_stamp"].number(), next);
}

constexpr decltype(&check_wild_card) kHandleProcess[] = {check_wild_card, check_card_pack, check_stamp_pack,
                                                         check_wild_stamp};

/// A step that fails or lets go of its callback counts as done.
void handleSystem(size_t index, const Value& reply, const Options& options, const Once<>& done)
{
    if (index == std::size(kHandleProcess)) return done();
    // Captures copies, since a screen may call back long after this function has returned and its
    // references are gone.
    auto next = [=] { handleSystem(index + 1, reply, options, done); };
    errors::guard("reward chain", [&] { kHandleProcess[index](reply, options, {next, next}); });
}

} // namespace

bool RewardChain::startHandleProcess(const Value& reply, const Options& options, const Once<>& done)
{
    Once<> ended([done] { done(); });
    handleSystem(0, reply, options, ended);
    // Still waiting means that a step has kept its callback, so a screen is open. When all steps
    // passed straight through, `done` has already run.
    return ended.waiting();
}
