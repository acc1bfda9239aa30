#pragma once

#include "src/Systems/Activity/Activities/BlockBlast/BlockBlastController.h"

/// The short messages of the block puzzle. Their results are "new", "keep" or "later".
namespace BlockBlastNotices {

/// The board is over, or with `data.is_challenge`, a new challenge begins.
std::shared_ptr<CreatorNode> board(BlockBlastController& game, const Value& data);
/// The board is over, and has the best score.
std::shared_ptr<CreatorNode> record(BlockBlastController& game, const Value& data);
/// One of BlockBlastController's GuidePages by `data.index`, or else a step of the guide.
std::shared_ptr<CreatorNode> guide(BlockBlastController& game, const Value& data);

} // namespace BlockBlastNotices
