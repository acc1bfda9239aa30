#pragma once

#include <string>

class Label;

/// Keeps the label showing the activity's time left as "6D 11H", on its last day as "23:59:59".
void showTimeLeft(Label& label, const std::string& activityName);
