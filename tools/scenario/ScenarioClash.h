#pragma once

class ScenarioServer;

/// Makes the player one who can meet the clash: of its level, on the ladder, able to pay its bets, and on a
/// device whose time zone is far from the quiet hours.
void prepareForClash(ScenarioServer& server);
