/*
 * Turns the differing prize tables of replies and descriptors into one list of kind, variant and
 * amount, and gives each reward its name, picture and text. readRewards lays the rows of
 * RewardKinds over the table, variantIn matches the keys, and RewardReader decodes the value by
 * the field's shape and merges it into the list through Rewards::add. Descriptors go through
 * PrizeDataGenerator first, and pass tokens learn their pass afterwards, from the whole table.
 */
#include "src/Systems/CommonRewards/Rewards.h"

#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "rules/Pass/HolidayPassRows.h"
#include "src/Common/FONTS.h"
#include "src/Model/PrizeDataGenerator.h"
#include "src/Ports/Collection.h"
#include "src/Systems/ActivitySidebar/TipItems/IconFlights.h"
#include "src/Systems/CommonRewards/RewardFlight.h"
#include "src/Systems/CommonRewards/RewardKinds.h"
#include "src/Systems/CommonUI/ProfilePicture.h"

#include <algorithm>
#include <cmath>
#include <optional>

namespace {

using RewardFields = std::vector<RewardKinds::Field> RewardKinds::Row::*;

/// Adds the rewards of one kind to a list.
struct RewardReader {
    Rewards& rewards;
    RewardKind kind;

    void add(double amount, const std::string& variant) const
    {
        // The one gate for amounts read from a table: zero, negative, infinite and not-a-number
        // values leave no reward, which lets the cases of read pass a 0 for a missing item.
        if (std::isfinite(amount) && amount > 0) rewards.add({kind, amount, variant});
    }

    /// Ids and tiers end in a file name, so they are read as whole numbers.
    void addNumbered(double amount, const Value& id) const
    {
        int64_t number = Value(id.toNumber(1)).integer();
        // A tier of 3 counts as 2, and 0 or less as 1, so card packs have just two variants.
        if (kind == RewardKind::CardPack) number = number > 1 ? 2 : 1; // normal or golden
        add(amount, std::to_string(number));
    }

    /// A reply may not name the pack, which then looks like its card.
    void addOpenedPack(const Value& result) const
    {
        Value card = result["new_card"];
        if (!card.empty())
            addNumbered(1, result["pack_kind"].integer(Ports::Collection::isGoldenCard(card) ? 2 : 1));
    }

    void read(const Value& table, const RewardKinds::Field& field, const Value& value,
              const std::string& variant) const
    {
        using enum RewardKinds::Shape;
        switch (field.shape) {
        case Amount:
            return add(value.number(), variant);
        case NamedAmount:
            // The field's own name becomes the variant, so delta_dice and dice both give dice.
            return add(value.number(), replaceAll(field.key, "delta_", ""));
        case TokenRecord:
            return add(!value.empty(), "");
        case Id:
            return addNumbered(value.toNumber() > 0, value);
        case Pack:
            // Lists count from 1 here: in [0, 2] the tier is the second value.
            return addNumbered(value.isTable(), value[2]);
        case OpenedPack:
            // pack_kind lies beside new_card in the table itself, so the whole table is passed and
            // not the field's value.
            return addOpenedPack(table);
        case OpenedPacks:
            for (const Value& result : value.list()) addOpenedPack(result);
            return;
        case IdList:
            for (const Value& id : value.list()) addNumbered(1, id);
            return;
        case PackList:
            for (const Value& pack : value.list()) addNumbered(1, pack[2]);
            return;
        case TierCounts:
            for (const Value& pair : value.list()) addNumbered(pair[2].number(), pair[1]);
            return;
        case CountsByTier:
            for (const auto& [tier, count] : value.fields()) addNumbered(count.number(), tier);
        }
    }
};

/// The tokens of every pass are named alike. A game's have their pass beside them (see MoveNews); whose the
/// others are tells the state that has come along.
std::string passIn(const Value& reply)
{
    // A pass_id goes before any state. Otherwise the first row wins whose id is a key in one of
    // the two state tables. An empty answer leaves a Pass to RewardFlight::eventOf, which takes
    // the running one.
    if (Value id = reply["pass_id"]) return id.toText();
    for (const auto& pass : HolidayPassRows::kAll)
        for (const char* states : {"activity_data", "activity_data_updated"})
            if (std::string id = std::to_string(pass.id); reply[states].has(id)) return id;
    return "";
}

/// What the pattern's "*" stands for in the key: letters, digits and underscores. Empty for a plain pattern.
std::optional<std::string> variantIn(std::string_view key, std::string_view pattern)
{
    size_t star = pattern.find('*');
    if (star == pattern.npos) return key == pattern ? std::optional<std::string>("") : std::nullopt;
    // The length check asks for at least one character in place of the star, and so keeps prefix
    // and suffix from overlapping. With delta_*_token, 13 long, the key delta_farm_token of 16
    // gives 16 - 13 + 1 = 4 characters, farm, while delta_token is too short.
    if (key.size() < pattern.size() || !key.starts_with(pattern.substr(0, star)) ||
        !key.ends_with(pattern.substr(star + 1)))
        return {};
    std::string variant(key.substr(star, key.size() - pattern.size() + 1));
    if (!std::ranges::all_of(variant, [](unsigned char c) { return std::isalnum(c) || c == '_'; })) return {};
    return variant;
}

/// A row names the key itself, as "ach_token", which the pattern "*_token" must not take.
bool isNamedExactly(std::string_view key, RewardFields fields)
{
    for (const RewardKinds::Row& row : RewardKinds::all())
        for (const RewardKinds::Field& field : row.*fields)
            if (key == field.key) return true;
    return false;
}

Rewards readRewards(const Value& table, RewardFields fields)
{
    Rewards rewards;
    for (const RewardKinds::Row& row : RewardKinds::all())
        for (const RewardKinds::Field& field : row.*fields)
            for (const auto& [key, value] : table.fields()) {
                auto variant = variantIn(key.text(), field.key);
                if (variant && (variant->empty() || !isNamedExactly(key.text(), fields)))
                    RewardReader{rewards, row.kind}.read(table, field, value, *variant);
            }
    return rewards;
}

} // namespace

Rewards Rewards::described(const Value& descriptor, const Value& context)
{
    // Works on a copy, as coins may be set in it below. The first of b_coins, coin and win that is
    // a number stands in for missing coins, and the later ones are then passed over.
    Value prize = PrizeDataGenerator::getCommonCoins(descriptor.deepCopy(), context);
    for (const char* key : {"b_coins", "coin", "win"})
        if (prize[key].isNumber() && !prize["coins"].exists()) prize.set("coins", prize[key]);
    Rewards rewards = readRewards(prize, &RewardKinds::Row::described);
    for (Reward& reward : rewards)
        if (reward.kind == RewardKind::Pass) reward.variant = passIn(prize);
    // Numbered entries are prizes of their own. They are read from the descriptor and not from the
    // copy, since the inner call sends them through PrizeDataGenerator itself. Two that give 50
    // and 70 bucks end as one reward of 120.
    for (const auto& [id, one] : descriptor.fields())
        if (id.toNumber() > 0 && one.isTable())
            for (const Reward& reward : described(one, context)) rewards.add(reward);
    return rewards;
}

Rewards Rewards::sold(const Value& benefits)
{
    return described(benefits, DataCenter::get("user.vip.vip_mul"));
}

Rewards Rewards::paid(const Value& reply)
{
    Rewards rewards = readRewards(reply, &RewardKinds::Row::paid);
    for (Reward& reward : rewards)
        if (reward.kind == RewardKind::Pass || reward.variant == "holiday_pass")
            reward.variant = passIn(reply);
    return rewards;
}

void Rewards::add(const Reward& reward)
{
    auto same = std::ranges::find_if(*this, [&reward](const Reward& known) {
        return known.kind == reward.kind && known.variant == reward.variant;
    });
    same == end() ? push_back(reward) : void(same->amount += reward.amount);
}

double Rewards::amountOf(RewardKind kind) const
{
    double sum = 0;
    // Sums over the variants, so normal and golden packs count together.
    for (const Reward& reward : *this) sum += reward.kind == kind ? reward.amount : 0;
    return sum;
}

Value Rewards::asPaid() const
{
    Value paid = Value::table();
    for (const Reward& reward : *this) {
        const auto& fields = RewardKinds::of(reward.kind).paid;
        if (fields.empty()) continue;
        const auto& [key, shape] = fields.front();
        // Only plain amounts and ids are told again in this form. 20 tokens of farm become a
        // delta_farm_token of 20, which Rewards::paid can read back; card packs and game items are
        // left out.
        if (shape == RewardKinds::Shape::Amount)
            paid.set(replaceAll(key, "*", reward.variant), reward.amount);
        if (shape == RewardKinds::Shape::Id) paid.set(key, Value(reward.variant).toNumber());
        if (reward.kind == RewardKind::Pass && !reward.variant.empty()) paid.set("pass_id", reward.variant);
    }
    return paid;
}

std::string Reward::name() const
{
    return replaceAll(RewardKinds::of(kind).name, "*", variant.empty() ? "any" : variant);
}

std::string Reward::picture() const
{
    auto pictureOf = [](const Reward& reward) {
        const ProfileItems::Kind* item = reward.kind == RewardKind::Head         ? &ProfileItems::kAvatar
                                         : reward.kind == RewardKind::Frame      ? &ProfileItems::kFrame
                                         : reward.kind == RewardKind::Background ? &ProfileItems::kBackground
                                                                                 : nullptr;
        if (double id = 0; item && parseNumber(reward.variant, id))
            return profilePicture(*item, Value(id).integer());
        return "commonpics/commonRewards/" + reward.name() + ".png";
    };
    // A pass skips its own picture even when the file exists, and takes that of its event. Without
    // an event the picture of the bare kind is used, such as card_any for a pack.
    if (std::string own = pictureOf(*this); kind != RewardKind::Pass && Files::exists(own)) return own;
    std::string owner = RewardFlight::eventOf(*this);
    return owner.empty() ? pictureOf({kind}) : IconFlights::tokenPictureOf(owner);
}

std::string Reward::amountText() const
{
    const RewardKinds::Row& row = RewardKinds::of(kind);
    if (row.described.front().shape == RewardKinds::Shape::Id) return "";
    if (kind == RewardKind::Bucks && amount != std::floor(amount)) return format("%.2f", amount);
    constexpr double kLongest = 10'000; // from here on, three digits and a unit
    std::string text = FONTS::format(amount, amount < kLongest, false, 3);
    if (!row.unit) return text;
    std::string unit = row.unit;
    // One day reads 1 DAY; MIN has no S to lose.
    if (amount == 1 && unit.ends_with('S')) unit.pop_back();
    return text + " " + unit;
}
