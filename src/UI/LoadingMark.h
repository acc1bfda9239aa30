#pragma once

#include "engine/core/Singles.h"
#include "engine/scene/Node.h"

/// Covers the screen while something is fetched that the player waits for. Others ask for it by name:
///
///     Services::tell("loading.show", {{"skip", giveUp}}); // a function, when the player may give up waiting
///     Services::tell("loading.progress", 45);             // percent
///     Services::tell("loading.hide");
class LoadingMark : public Object {
public:
    static LoadingMark& getInstance() { return Singles::get<LoadingMark>(); }

    void show(const Value& skip);
    void hide();
    void setProgress(double percent);

private:
    friend class Singles;
    LoadingMark();

    Handle<Node> mark_; // above all scenes
};
