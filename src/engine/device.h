// What the device offers besides picture, sound and fingers.
#pragma once
#include <string>

namespace Device {
void OpenAddress(const std::string& url);  // a page in the browser, a "mailto:" in the mail program
void CopyText(const std::string& text);    // to the clipboard
std::string CopiedText();
}  // namespace Device
