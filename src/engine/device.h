// What the device offers besides picture, sound and fingers.
#pragma once
#include <ctime>
#include <string>

namespace Device {
bool OpenAddress(const std::string& url);  // a page in the browser, a "mailto:" in the mail program
void CopyText(const std::string& text);    // to the clipboard
std::string CopiedText();
std::string ShortDate(const std::tm& date);  // as the device writes dates
}  // namespace Device
