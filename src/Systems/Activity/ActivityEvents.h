#pragma once

/// Events that tell single activities of a new state or a collected reward (Registry/UpdateSteps.cpp).
namespace EVENTNAMES {

namespace DAILY_GIFT_SIGN {
inline constexpr const char* ON_COLLECT_REWARDS = "DAILY_GIFT_SIGN.ON_COLLECT_REWARDS";
} // namespace DAILY_GIFT_SIGN
namespace DAILY_VOYAGE_SIGN {
inline constexpr const char* ON_COLLECT_REWARDS = "DAILY_VOYAGE_SIGN.ON_COLLECT_REWARDS";
} // namespace DAILY_VOYAGE_SIGN
namespace DISCO_PICK {
inline constexpr const char* UPDATE_ACTIVITY_SIDEBAR = "DISCO_PICK.UPDATE_ACTIVITY_SIDEBAR";
inline constexpr const char* ON_COLLECT_REWARDS = "DISCO_PICK.ON_COLLECT_REWARDS";
} // namespace DISCO_PICK
namespace ENDLESS_DEAL_QUEST {
inline constexpr const char* ON_COLLECT_REWARDS = "ENDLESS_DEAL_QUEST.ON_COLLECT_REWARDS";
} // namespace ENDLESS_DEAL_QUEST
namespace ENDLESS_SALE {
inline constexpr const char* ON_COLLECT_REWARDS = "ENDLESS_SALE.ON_COLLECT_REWARDS";
} // namespace ENDLESS_SALE
namespace FESTIVAL {
inline constexpr const char* ON_COLLECT_REWARDS = "FESTIVAL.ON_COLLECT_REWARDS";
} // namespace FESTIVAL
namespace FIREWORK_PARTY {
inline constexpr const char* ON_COLLECT_TOKEN = "FIREWORK_PARTY.ON_COLLECT_TOKEN";
} // namespace FIREWORK_PARTY
namespace HALLOWEEN_SIGN_IN {
inline constexpr const char* ON_COLLECT_REWARDS = "HALLOWEEN_SIGN_IN.ON_COLLECT_REWARDS";
} // namespace HALLOWEEN_SIGN_IN
namespace INDEPEND_DAY_SIGN {
inline constexpr const char* ON_COLLECT_REWARDS = "INDEPEND_DAY_SIGN.ON_COLLECT_REWARDS";
} // namespace INDEPEND_DAY_SIGN
namespace INBOX {
inline constexpr const char* QUIT = "INBOX.QUIT";
inline constexpr const char* UPDATE_DATA = "INBOX.UPDATE_DATA";
inline constexpr const char* UPDATE_RED = "INBOX.UPDATE_RED";
} // namespace INBOX
namespace LABOR_DAY_EVERYDAY_SIGN_IN {
inline constexpr const char* ON_COLLECT_REWARDS = "LABOR_DAY_EVERYDAY_SIGN_IN.ON_COLLECT_REWARDS";
} // namespace LABOR_DAY_EVERYDAY_SIGN_IN
namespace LIGHTING_CHALLENGE {
inline constexpr const char* ON_COLLECT_REWARDS = "LIGHTING_CHALLENGE.ON_COLLECT_REWARDS";
} // namespace LIGHTING_CHALLENGE
namespace MOUNT_CHALLENGE {
inline constexpr const char* CHEST_COLLECT = "MOUNT_CHALLENGE.CHEST_COLLECT";
} // namespace MOUNT_CHALLENGE
namespace NEW_GAME_SALE {
inline constexpr const char* ON_SPIN_FINISH = "NEW_GAME_SALE.ON_SPIN_FINISH";
} // namespace NEW_GAME_SALE
namespace NEW_YEAR_LOGININ {
inline constexpr const char* ON_COLLECT_REWARDS = "NEW_YEAR_LOGININ.ON_COLLECT_REWARDS";
} // namespace NEW_YEAR_LOGININ
namespace PURCHASE_BLAST {
inline constexpr const char* ON_COLLECT_REWARDS = "PURCHASE_BLAST.ON_COLLECT_REWARDS";
} // namespace PURCHASE_BLAST
namespace QUEST_CHALLENGE {
inline constexpr const char* UPDATE_ACTIVITY_SIDEBAR = "QUEST_CHALLENGE.UPDATE_ACTIVITY_SIDEBAR";
inline constexpr const char* ON_COLLECT_REWARDS = "QUEST_CHALLENGE.ON_COLLECT_REWARDS";
} // namespace QUEST_CHALLENGE
namespace SANTA_BOX_DEAL {
inline constexpr const char* ON_COLLECT_REWARDS = "SANTA_BOX_DEAL.ON_COLLECT_REWARDS";
} // namespace SANTA_BOX_DEAL
namespace SCRATCH_CARD {
inline constexpr const char* ON_COLLECT_REWARDS = "SCRATCH_CARD.ON_COLLECT_REWARDS";
} // namespace SCRATCH_CARD
namespace STAMP_RUSH {
inline constexpr const char* ON_COLLECT_REWARDS = "STAMP_RUSH.ON_COLLECT_REWARDS";
} // namespace STAMP_RUSH
namespace STAMP_RUSH_OFFER {
inline constexpr const char* ON_COLLECT_REWARDS = "STAMP_RUSH_OFFER.ON_COLLECT_REWARDS";
} // namespace STAMP_RUSH_OFFER
namespace ST_PATRICKS_SIGN {
inline constexpr const char* ON_COLLECT_REWARDS = "ST_PATRICKS_SIGN.ON_COLLECT_REWARDS";
} // namespace ST_PATRICKS_SIGN
namespace THANKSGIVING_DAILY_TREATS {
inline constexpr const char* ON_COLLECT_REWARDS = "THANKSGIVING_DAILY_TREATS.ON_COLLECT_REWARDS";
} // namespace THANKSGIVING_DAILY_TREATS
namespace THEME_QUEST25 {
inline constexpr const char* ON_COLLECT_REWARDS = "THEME_QUEST25.ON_COLLECT_REWARDS";
} // namespace THEME_QUEST25
namespace TREASURE_BANK {
inline constexpr const char* ON_SPIN_FINISH = "TREASURE_BANK.ON_SPIN_FINISH";
} // namespace TREASURE_BANK
namespace VOYAGES_CASH_PARTY {
inline constexpr const char* ON_COLLECT_TICKET = "VOYAGES_CASH_PARTY.ON_COLLECT_TICKET";
inline constexpr const char* ON_COLLECT = "VOYAGES_CASH_PARTY.ON_COLLECT";
} // namespace VOYAGES_CASH_PARTY
namespace XMAS_SIGN_IN {
inline constexpr const char* ON_COLLECT_REWARDS = "XMAS_SIGN_IN.ON_COLLECT_REWARDS";
} // namespace XMAS_SIGN_IN

// An advert in a holiday's entrance was tapped outside its days. Later holidays share HOLIDAY_DAY_ENTER.
namespace EASTER_ENTER {
inline constexpr const char* SHAKE_LBL = "EASTER_ENTER.SHAKE_LBL";
} // namespace EASTER_ENTER
namespace EASTER_ENTER_2026 {
inline constexpr const char* SHAKE_LBL = "EASTER_ENTER_2026.SHAKE_LBL";
} // namespace EASTER_ENTER_2026
namespace FATHER_DAY_ENTER {
inline constexpr const char* SHAKE_LBL = "FATHER_DAY_ENTER.SHAKE_LBL";
} // namespace FATHER_DAY_ENTER
namespace MARITIME_DAY_ENTER {
inline constexpr const char* SHAKE_LBL = "MARITIME_DAY_ENTER.SHAKE_LBL";
} // namespace MARITIME_DAY_ENTER
namespace MOTHER_DAY_ENTER {
inline constexpr const char* SHAKE_LBL = "MOTHER_DAY_ENTER.SHAKE_LBL";
} // namespace MOTHER_DAY_ENTER
namespace NEW_YEAR_ENTER {
inline constexpr const char* SHAKE_LBL = "NEW_YEAR_ENTER.SHAKE_LBL";
} // namespace NEW_YEAR_ENTER
namespace SP_DAY_ENTER {
inline constexpr const char* SHAKE_LBL = "SP_DAY_ENTER.SHAKE_LBL";
} // namespace SP_DAY_ENTER

} // namespace EVENTNAMES
