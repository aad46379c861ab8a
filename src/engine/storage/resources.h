// The baked resources: files in the folder "resources" beside the program, named by their path under assets/ without
// an ending.
#pragma once
#include <optional>
#include <string>

// The whole content of any file, or none when there is no such file.
std::optional<std::string> ReadFile(const std::string& path);

// The whole content of one resource ("Config/Actor"), or none when it is missing.
std::optional<std::string> ReadResource(const std::string& path);

// One line in the log for each resource that somebody looked for in vain.
void ReportMissing(const std::string& path);

// Where the resources stand; tests and the baker may choose another folder.
void SetResourceFolder(const std::string& folder);
const std::string& ResourceFolder();
