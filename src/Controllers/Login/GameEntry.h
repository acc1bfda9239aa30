#pragma once

#include "engine/core/Object.h"

class Node;

/// The first that happens once the application is loaded: chooses the game server, connects to it, and leaves
/// the rest to the login. After an update in place the connection goes on, perhaps to another server.
void enterGame(const Handle<Node>& view, bool isUpdate);
