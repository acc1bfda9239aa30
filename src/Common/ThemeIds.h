#pragma once

/// What kind of theme an id stands for. Variants have ids of their own, from which the base theme's id
/// follows.
namespace ThemeIds {

/// The theme whose art and rules a variant uses.
constexpr int checkThemeID(int id)
{
    if (id > 40000) return id - 30000;
    if (id > 30000) return id;
    return id > 20000 ? id - 10000 : id;
}

/// Played as the prize of a quest.
constexpr bool checkIsRewardThemeID(int id)
{
    return id > 20000 && id <= 30000;
}

/// True for third-party themes, which some regions do not allow.
constexpr bool checkIsZRVThemeID(int id)
{
    return id > 12000 && id < 13000;
}

/// Played inside events.
constexpr bool checkIsActThemeID(int id)
{
    return id > 30000 && id < 40000;
}

/// The other kind of reward variant.
constexpr bool checkIsActThemeID2(int id)
{
    return id > 40000;
}

} // namespace ThemeIds
