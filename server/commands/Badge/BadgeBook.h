#pragma once

#include "server/Player.h"

/// What the server knows of a player's badges: how far the tasks of each theme are, and the pick game.
class BadgeBook {
public:
    /// What a spin or a collect counts for. A theme's tasks name what they are about.
    enum class Deed { Spins, BigWins, FreeSpins, FreeGames, Wheels, CoinsWon };
    using Amounts = std::vector<std::pair<Deed, double>>;

    explicit BadgeBook(const Player& player) : player_(player) {}

    /// Scenarios and their like switch badges off (`is_off`).
    bool isOn() const { return !notes()["is_off"]; }
    /// The badges are on, and the player's level suffices.
    bool isOpen() const;
    static bool hasTasks(int64_t theme) { return theme == kTheme; }

    /// Advances the theme's tasks that are open and not above the bet. Returns whether any has moved.
    bool count(int64_t theme, double bet, const Amounts& amounts, int64_t now);

    // --- As the client gets it ---

    Value briefStatus() const;
    /// By theme.
    Value taskStatus() const;
    /// {`picks`, `progress`, `pick_target`, `multi`, `game_prize`}; a change is kept.
    Value game() const;

private:
    static constexpr int64_t kTheme = 12002;
    Value notes() const { return player_.of("badges"); }
    Value record() const;
    unsigned done() const;

    const Player& player_;
};
