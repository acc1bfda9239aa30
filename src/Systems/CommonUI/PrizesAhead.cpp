/*
 * Lays out grey things in centred lines below a text, with the whole block centred on the origin.
 * heightOf() gives the block's height, from which the constructor measures down.
 */
#include "src/Systems/CommonUI/PrizesAhead.h"

#include "engine/text/Label.h"
#include "src/UI/CreatorUITools.h"

#include <algorithm>

namespace {

constexpr float kWordsHeight = 70, kLeastWidth = 420;

} // namespace

PrizesAhead::PrizesAhead(const std::string& how, const Things& things, Size place, size_t perLine)
{
    setName("prizes_ahead");
    float top = heightOf(things.size(), place, perLine) / 2;
    for (size_t i = 0; i < things.size(); ++i) {
        // The last line may be shorter: of 7 things at 3 per line it holds 1, which stands at 0,
        // while a full line stands at -1, 0 and 1.
        size_t line = i / perLine, inLine = std::min(perLine, things.size() - line * perLine);
        float across = static_cast<float>(i % perLine) - static_cast<float>(inLine - 1) / 2;
        Node& thing = add(things[i]);
        thing.setPosition(across * place.width,
                          top - kWordsHeight - (static_cast<float>(line) + 0.5f) * place.height);
        thing.setGrey(true);
        thing.setOpacity(170);
    }
    Node& words = add(CreatorUITools::getInstance().createUi("commonUi/ui/prizes_ahead"));
    words.setPosition(0, top - kWordsHeight / 2);
    auto& text = words.need<Label>("how");
    text.setBox({std::max(kLeastWidth, place.width * static_cast<float>(perLine)), 0});
    text.setText(how);
}

float PrizesAhead::heightOf(size_t things, Size place, size_t perLine)
{
    // Rounds the lines up: 7 things at 3 per line take 3. Without things only the words' height is
    // left. perLine must be at least 1.
    return static_cast<float>((things + perLine - 1) / perLine) * place.height + kWordsHeight;
}
