#pragma once

/// The popups about connecting the account with Facebook.
namespace FaceBookDialogs {

void install();

} // namespace FaceBookDialogs
