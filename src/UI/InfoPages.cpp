/*
 * Builds a Dialog from the title and paragraphs that the data table holds under a page's name. The
 * help page opens only when the support SDK answers the request for its own FAQs with false.
 */
#include "src/UI/InfoPages.h"

#include "platform/sdk/Sdk.h"
#include "src/Common/DataFile.h"
#include "src/UI/Dialog.h"

namespace {

void openInfoPage(const char* name)
{
    Value page = dataFile::read("table", "commontips/pages")[name], rows = page["paragraphs"];
    std::vector<Dialog::Paragraph> paragraphs;
    // A row carries its heading at index 1 and its text at index 2.
    for (const Value& row : rows.list()) paragraphs.push_back({row[1].text(), row[2].text()});
    std::make_shared<Dialog>(page["title"].text(), paragraphs)->show();
}

} // namespace

void InfoPages::openHelp()
{
    if (!Sdk::of(Sdk::Kind::Support).ask("showFAQs")) openInfoPage("help");
}

void InfoPages::openTerms()
{
    openInfoPage("terms");
}

void InfoPages::openPrivacy()
{
    openInfoPage("privacy");
}
