#pragma once

#include "engine/core/Object.h"

class Node;

/// The first step after the application has loaded: chooses the game server, connects, and hands over to the
/// login. After an in-place update the connection continues, perhaps to another server.
void enterGame(const Handle<Node>& view, bool isUpdate);
