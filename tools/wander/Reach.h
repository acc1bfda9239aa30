#pragma once

class Watch;

/// Prints the commands and popups that the wanderer has reached, and those that it has missed: with an event
/// or with `hunts`, only those of that event or of the achievements.
void printReach(const Watch& watch, int event, bool hunts);
