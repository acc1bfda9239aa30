#pragma once

/// The events of the card collection, with their data.
namespace EVENTNAMES::COLLECTION {

// From the controller
/// the reply
inline constexpr const char* BUY_CARD_STORE_PRODUCT = "COLLECTION.BUY_CARD_STORE_PRODUCT";
/// {lineIdx}
inline constexpr const char* ICON_LINE_READY = "COLLECTION.ICON_LINE_READY";
inline constexpr const char* ON_COLLECT_GIFT = "COLLECTION.ON_COLLECT_GIFT";
inline constexpr const char* ON_CONSUME_WILD_CARD = "COLLECTION.ON_CONSUME_WILD_CARD";
/// {tip}
inline constexpr const char* POP_TIP = "COLLECTION.POP_TIP";
/// the block was replaced
inline constexpr const char* UNLOCK_SYSTEM = "COLLECTION.UNLOCK_SYSTEM";
inline constexpr const char* UPDATE_MAIN = "COLLECTION.UPDATE_MAIN";
/// the header alone
inline constexpr const char* UPDATE_MAIN2 = "COLLECTION.UPDATE_MAIN2";
/// {set_idx}
inline constexpr const char* UPDATE_SET_DATA = "COLLECTION.UPDATE_SET_DATA";
inline constexpr const char* UPDATE_TASK = "COLLECTION.UPDATE_TASK";

// From the dialogs of packs, completed sets and gifts
inline constexpr const char* CLOSE_GIFT_DIALOG = "COLLECTION.CLOSE_GIFT_DIALOG";
/// {scale}
inline constexpr const char* FLY_CARD_END = "COLLECTION.FLY_CARD_END";
/// {has_new_card, hasWild}
inline constexpr const char* ON_GET_NEW_CARD = "COLLECTION.ON_GET_NEW_CARD";
inline constexpr const char* OPEN_GIFT_DIALOG = "COLLECTION.OPEN_GIFT_DIALOG";
/// {row}
inline constexpr const char* PLAY_POP = "COLLECTION.PLAY_POP";
inline constexpr const char* UPDATE_FOOTER_RED = "COLLECTION.UPDATE_FOOTER_RED";
/// {set_idx}
inline constexpr const char* UPDATE_FROM_GIFT = "COLLECTION.UPDATE_FROM_GIFT";

// From the album and its pages
inline constexpr const char* CHECK_SET_NEW = "COLLECTION.CHECK_SET_NEW";
/// {user_id}
inline constexpr const char* CLICK_FRIEND_ITEM = "COLLECTION.CLICK_FRIEND_ITEM";
inline constexpr const char* CLOSE_MAIN_DIALOG = "COLLECTION.CLOSE_MAIN_DIALOG";
/// {set_idx}
inline constexpr const char* CLOSE_SET_DIALOG = "COLLECTION.CLOSE_SET_DIALOG";
/// {set_idx}
inline constexpr const char* OPEN_SET_DIALOG = "COLLECTION.OPEN_SET_DIALOG";
inline constexpr const char* OPEN_SHOP = "COLLECTION.OPEN_SHOP";
/// {line}
inline constexpr const char* PLAY_UNLOCK_ANI = "COLLECTION.PLAY_UNLOCK_ANI";
/// {set_idx}
inline constexpr const char* UPDATE_SINGLE_SET = "COLLECTION.UPDATE_SINGLE_SET";
inline constexpr const char* WILD_EXPIRE = "COLLECTION.WILD_EXPIRE";

// Between a guide and its host
/// {gtype}
inline constexpr const char* GUIDE_END = "COLLECTION.GUIDE_END";
/// {state}
inline constexpr const char* GUIDE_MASK = "COLLECTION.GUIDE_MASK";
inline constexpr const char* GUIDE_NEXT_STEP = "COLLECTION.GUIDE_NEXT_STEP";
inline constexpr const char* LOAD_DECORATION = "COLLECTION.LOAD_DECORATION";

} // namespace EVENTNAMES::COLLECTION

namespace EVENTNAMES::VIP {

/// The season task's prize may have changed with the level.
inline constexpr const char* UPDATE_VIP_LEVEL = "VIP.UPDATE_VIP_LEVEL";

} // namespace EVENTNAMES::VIP

/// From the friends in the inbox.
namespace EVENTNAMES::INBOX {

/// {set_idx, card_idx}, after the copy has left the album
inline constexpr const char* SEND_CARD = "INBOX.SEND_CARD";
inline constexpr const char* SEND_CARD_REQUEST = "INBOX.SEND_CARD_REQUEST";

} // namespace EVENTNAMES::INBOX
