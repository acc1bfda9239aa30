#pragma once

#include "engine/core/Text.h"
#include "engine/text/Label.h"

/// The labels below the node, hidden ones too, whose text is larger than their box: a line for each.
inline std::string textsThatLeaveTheirBox(const Node& node)
{
    std::string told;
    if (auto* label = dynamic_cast<const Label*>(&node); label && label->width() > 0) {
        Size text = label->textSize();
        float blank = 0.25f * label->fontSize(); // above and below the letters
        if (text.width > label->width() + 1 || text.height - blank > label->height() + 1)
            told += label->path() + ": " + numberText(text.width) + " x " + numberText(text.height) + " in " +
                    numberText(label->width()) + " x " + numberText(label->height()) + "\n";
    }
    for (const auto& child : node.children()) told += textsThatLeaveTheirBox(*child);
    return told;
}
