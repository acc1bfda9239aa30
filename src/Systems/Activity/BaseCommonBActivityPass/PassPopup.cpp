/*
 * Declares popups and classes once for each row of the holiday passes, so that one dialog type
 * serves them all. What is registered is a function that takes the pass's name, looks up its
 * controller and hands it to `create`.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/PassPopup.h"

#include "src/Common/ClassRegistry.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/HolidayPasses.h"
#include "src/UI/Popup/PopupController.h"

PassPopup::PassPopup(std::string_view suffix, Create create, const char* alsoNeeded)
{
    for (const auto& row : HolidayPassRows::kAll) {
        PopupEntry entry{.create =
                             [create, name = row.name](const std::string&, const Value& data) {
                                 // The controller is looked up when the popup opens, not here,
                                 // because a namespace-level constant runs this constructor during
                                 // static initialisation. By then a pass of that name must exist,
                                 // as the result is dereferenced.
                                 return create(*HolidayPasses::getInstance().find(name), data);
                             },
                         .mode = PopupEntry::Mode::WaitCanSkip};
        for (const char* package : {HolidayPasses::kPackage, "activity_common", alsoNeeded})
            if (package) entry.packages.push_back({"system", package});
        std::string key = row.name + std::string(suffix);
        // With the suffix "", a pass named "x" gets "x" and, if its row asks for it, "x_popup"
        // too. This copy has to come before the entry is moved away below.
        if (suffix.empty() && row.opensByPromoKey) PopupController::declare(key + "_popup", entry);
        PopupController::declare(key, std::move(entry));
    }
}

PassClass::PassClass(std::string_view classKey, Create create)
{
    for (const auto& row : HolidayPassRows::kAll) {
        // For a pass named "x" and the class key "MailItem", the key is "x/MailItem".
        const ClassRegistry::Entry entry(row.name + ("/" + std::string(classKey)),
                                         [create, name = row.name](const Value& data, const Once<>&) {
                                             return create(*HolidayPasses::getInstance().find(name), data);
                                         });
    }
}
