#include "src/Common/Chain.h"

#include "engine/core/Asked.h"
#include "engine/core/Log.h"

void Chain::start(std::vector<Step> steps, std::function<void()> ended)
{
    steps_ = std::move(steps);
    ended_ = std::move(ended);
    goOn(++run_, 0);
}

void Chain::goOn(int run, size_t index)
{
    if (index == steps_.size()) {
        if (auto ended = std::exchange(ended_, nullptr)) ended();
        return;
    }
    auto next = [self = Handle<Chain>(*this), run, index] {
        if (self && self->run_ == run) self->goOn(run, index + 1);
    };
    // It may end the chain. Taken out, it keeps nothing alive once it is done, such as a prize.
    Step step = std::exchange(steps_[index], {});
    Asked byItself(false); // also when a tap has ended the step before
    errors::guard(step.name.c_str(), [&] { step.run({next, next}); });
}
