/*
 * Gathers the recipes of all groups into one list, finds them by name and turns an order into a
 * finished recording.
 */
#include "art/sound/Recipes.h"

#include <algorithm>
#include <stdexcept>

namespace sounds {

const std::vector<Recipe>& recipes::all()
{
    // Built once and kept until the program ends, so references from `find` stay valid.
    static const auto list = [] {
        std::vector<Recipe> recipes;
        for (const auto& part : {buttons(), reels(), wins(), world(), music()})
            recipes.insert(recipes.end(), part.begin(), part.end());
        return recipes;
    }();
    return list;
}

const Recipe& recipes::find(std::string_view name)
{
    for (const Recipe& recipe : all())
        if (recipe.name == name) return recipe;
    throw std::runtime_error("no sound recipe is called " + std::string(name));
}

Recording make(const Recipe& recipe, Order order)
{
    if (!order.seconds) order.seconds = recipe.seconds;
    Recording sound = recipe.make(order);
    if (!recipe.loops)
        sound.fade(0.002, std::min(0.25, sound.seconds() / 3));
    else if (order.seconds)
        sound.closeLoop(order.seconds);
    // Comes last, because fading or closing the loop changes the loudness that is measured.
    sound.settle(recipe.decibels + order.decibels);
    return sound;
}

} // namespace sounds
