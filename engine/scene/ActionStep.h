/*
 * Lets a step type inherit copy(), which casts to the derived T and copies that, and wraps
 * finished steps as Actions.
 */
#pragma once

#include "engine/scene/Actions.h"

/// A step that copies itself.
template <class T>
struct CopiedStep : Action::Step {
    std::unique_ptr<Step> copy() const override { return std::make_unique<T>(static_cast<const T&>(*this)); }
};

template <class T>
Action makeAction(T step)
{
    return Action(std::make_unique<T>(std::move(step)));
}
