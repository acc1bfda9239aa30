#pragma once

#include "engine/scene/Node.h"
#include "src/Ports/Port.h"

#include <optional>

/// The card collection.
namespace Ports::Collection {

/// Packs of one kind (1 normal, 2 golden) that were won, and the node that shows them.
struct WonPacks {
    int kind;
    Handle<Node> node;
    double num;
};

inline const Port<void()> openAlbum{};
/// Shows the packs that wait for the unlock. False when there are none.
inline const Port<bool()> showStoredPacks{};
inline const Port<bool()> isUnlock{};
inline const Port<std::optional<double>()> getUnlockLevel{};
inline const Port<bool()> isSeasonCompleted{};
/// The card is a reply's `new_card`.
inline const Port<bool(const Value& card)> isGoldenCard{};
/// The key with the number of the album's season at its end.
inline const Port<std::optional<std::string>(const std::string& key)> getSeasonResourceKey{};
/// The task of completing the album, {prize, extra_rate, end_ts}, and the coins of its prize.
inline const Port<Value()> getSeasonTask{};
inline const Port<double()> getTaskCoins{};
/// The coins that each completed set pays.
inline const Port<double()> getSetCoins{};
/// Style 1 opens the album at once, 2 at the tail of the queue.
inline const Port<void(int style, const Value& data)> popupCollectionDialog{};
/// Flies packs that were won while the collection is locked to its icon. Returns the seconds to wait.
inline const Port<double(Node& parent, const std::vector<WonPacks>& pack_list)> handleCollection{};
/// Shows the cards of a reply: {data, from, is_direct}. Open style 1 opens the popup at once.
inline const Port<void(int open_style, const Value& params, const Once<>& closed)> popupCollectPackDialog{};
/// After a spin: opens the packs that its level-up has brought. Returns whether there are any.
inline const Port<bool(const Once<>& next)> openLevelUpPacks{};
inline const Port<bool()> isAvailable{};
/// The season's number, as players read it.
inline const Port<int()> getSeason{1};
/// Sets that open during a season: how many there are, how many have opened, and when one does (from 1).
inline const Port<int()> getNewSetCount{};
inline const Port<int()> getNewSetState{};
inline const Port<double(int set)> getOpenTime{};

} // namespace Ports::Collection
