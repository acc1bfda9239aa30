#pragma once

/// Pages of text inside the game. Their words stand in the table `commontips/pages`.
namespace InfoPages {

/// Opens the platform's customer service, or the help page where the platform has none.
void openHelp();
void openTerms();
void openPrivacy();

} // namespace InfoPages
