#pragma once

#include "engine/core/Value.h"

#include <memory>

class CreatorNode;
class MagicMergeController;
class MergeController;

/// The smaller dialogs of the merge game. Those for a MergeController serve all editions.
namespace MagicMergeDialogs {

using Made = std::shared_ptr<CreatorNode>;

/// After the last level: "again" or "later".
Made coinConversion(MagicMergeController& game, const Value& data);
/// The book, whose sets open their pages.
Made catalog(MagicMergeController& game, const Value& data);
/// `data.catalog_card_list` has the [set, card] of each card that was in a pot.
Made openCards(MagicMergeController& game, const Value& data);
/// All levels of the thing `data.value`.
Made details(MergeController& game, const Value& data);
/// "merge", "always" or "later"
Made autoTip(MagicMergeController& game, const Value& data);
/// An order takes what is about to be sold (`data.ui_type` 1) or merged (2): "anyway" or "later".
Made attention(MergeController& game, const Value& data);

} // namespace MagicMergeDialogs
