#pragma once

#include "engine/core/Text.h"
#include "engine/text/Label.h"

/// Numbers that a server need not tell. A screen shows them with these, or nothing in their place:
///
///     Known::showCount(stage().need<Label>("chicks.count"), found, state["chick_count"]);
namespace Known {

/// `icon` is what stands beside the text, such as a coin.
inline void show(Label& label, bool isKnown, std::string_view text, Node* icon = nullptr)
{
    label.setText(text);
    label.setVisible(isKnown);
    if (icon) icon->setVisible(isKnown);
}

/// "3 / 7".
inline void showCount(Label& label, double count, const Value& all)
{
    show(label, all.exists(), format("%.0f / %.0f", count, all.number()));
}

} // namespace Known
