#pragma once

#include "src/UI/Popup/PopupController.h"

/// Registers a dialog as the popup of a key, with the system packages that it waits for:
///
///     const Popup<RaffleDialog> rafflePopup("raffle_main", {"raffle"});
///
/// A dialog whose constructor takes a Value gets the data that the popup is opened with. Where the data
/// decides on the class, the line names a function that makes the dialog.
template <class Dialog>
class Popup {
public:
    using Create = std::shared_ptr<CreatorNode> (*)(const Value& data);

    Popup(const char* key, std::initializer_list<const char*> packages, Create create = construct,
          PopupEntry::Mode mode = PopupEntry::Mode::WaitRequired)
    {
        PopupEntry entry{.create = [create](const std::string&, const Value& data) { return create(data); },
                         .mode = mode};
        for (const char* package : packages) entry.packages.push_back({"system", package});
        PopupController::declare(key, std::move(entry));
    }
    Popup(const char* key, std::initializer_list<const char*> packages, PopupEntry::Mode mode)
        : Popup(key, packages, construct, mode)
    {
    }

private:
    static std::shared_ptr<CreatorNode> construct(const Value& data)
    {
        if constexpr (std::is_constructible_v<Dialog, const Value&>)
            return std::make_shared<Dialog>(data);
        else
            return std::make_shared<Dialog>();
    }
};
