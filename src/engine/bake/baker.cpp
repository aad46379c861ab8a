/*
 * Runs bake steps over one shared Baker that reads assets, gathers problems and offered names, and
 * writes resources. Bake finishes a phase for every step before it starts the next, so a name
 * offered while reading is there for a later check. Collected problems decide the result, while an
 * exception, as from Write, ends the run before they are printed. Nothing in Baker is locked, so
 * jobs given to InParallel must not change it at the same time.
 */
#include "engine/bake/baker.h"
#include "engine/storage/resources.h"

#include <atomic>
#include <thread>

namespace fs = std::filesystem;

Baker::Baker(fs::path assets_, fs::path resources_, bool strict_)
    : assets(std::move(assets_)), resources(std::move(resources_)), strict(strict_) {}

void Baker::Report(const std::string& file, int line, int column, const std::string& text) {
  Problem problem{file, line, column, text};
  if (std::find(problems.begin(), problems.end(), problem) == problems.end()) problems.push_back(problem);
}

void Baker::Await(const std::string& file, int line, int column, const std::string& text) {
  // Counts each call in both modes, even where Report drops an equal problem.
  awaited++;
  if (strict) Report(file, line, column, text);
}

std::vector<std::string> Baker::Files(const std::string& folder, const std::string& ending) const {
  std::vector<std::string> files;
  if (!fs::exists(assets / folder)) return files;
  for (auto& entry : fs::recursive_directory_iterator(assets / folder))
    if (entry.is_regular_file() && entry.path().extension() == ending)
      files.push_back(fs::relative(entry.path(), assets).generic_string());
  // Directory order is up to the file system; sorting keeps runs alike.
  std::sort(files.begin(), files.end());
  return files;
}

std::string Baker::Read(const std::string& file) const { return ReadFile(assets / file).value_or(""); }

void Baker::Write(const std::string& resource, const std::string& bytes) {
  fs::path path = resources / resource;
  if (fs::exists(path) && fs::file_size(path) == bytes.size()) {
    std::ifstream old(path, std::ios::binary);
    // The sizes are equal here, so the comparison stops before it runs past the old file.
    if (std::equal(bytes.begin(), bytes.end(), std::istreambuf_iterator<char>(old))) return;
  }
  fs::create_directories(path.parent_path());
  fs::path fresh = path.string() + ".new";  // a run that is stopped leaves each resource whole
  std::ofstream file(fresh, std::ios::binary);
  file.write(bytes.data(), std::streamsize(bytes.size()));
  // Closing flushes what is still buffered, so the check below also catches a disk that is full
  // only at the end.
  file.close();
  if (!file) throw std::runtime_error("Can't write " + path.string() + ": " + std::strerror(errno));
  fs::rename(fresh, path);
}

std::string Baker::Baked(const std::string& resource, size_t bytes) const {
  std::ifstream file(resources / resource, std::ios::binary | std::ios::ate);
  if (!file) return {};
  std::string beginning(std::min(bytes, size_t(file.tellg())), '\0');
  file.seekg(0);
  file.read(beginning.data(), std::streamsize(beginning.size()));
  return beginning;
}

bool Baker::Has(const std::string& kind, const std::string& name) const {
  auto found = names.find(kind);
  return found != names.end() && found->second.contains(name);
}

std::string ContentHash(const std::string& text) {
  uint64_t hash = 14695981039346656037u;
  // FNV-1a: the product wraps at 64 bits, and the cast gives the same hash whether char is signed
  // or not.
  for (char c : text) hash = (hash ^ uint8_t(c)) * 1099511628211u;
  return std::to_string(hash);
}

void InParallel(size_t count, const std::function<void(size_t)>& run) {
  std::atomic<size_t> next = 0;
  std::vector<std::exception_ptr> faults(count);
  std::vector<std::jthread> workers;
  // hardware_concurrency may answer 0 when it doesn't know; one worker still starts then.
  for (size_t i = 0; i < std::min<size_t>(count, std::max(1u, std::thread::hardware_concurrency())); ++i)
    workers.emplace_back([&] {
      // The atomic counter hands each number to one worker. A fault fills its own slot, and the
      // remaining jobs still run.
      for (size_t n; (n = next++) < count;) try {
          run(n);
        } catch (...) {
          faults[n] = std::current_exception();
        }
    });
  workers.clear();  // once all are done
  // The lowest number wins, not the fault that came first in time.
  for (const std::exception_ptr& fault : faults)
    if (fault) std::rethrow_exception(fault);
}

bool Bake(Baker& baker, const std::vector<BakeStep>& steps) {
  for (auto phase : {&BakeStep::read, &BakeStep::link, &BakeStep::check})
    for (const BakeStep& step : steps)
      if (step.*phase) (step.*phase)(baker);
  for (const Problem& p : baker.Problems())
    std::fprintf(stderr, "assets/%s:%d:%d: %s\n", p.file.c_str(), p.line, p.column, p.text.c_str());
  if (baker.Awaited() && baker.Problems().empty())
    std::fprintf(stderr, "%d pictures, effects, rooms or texts are still awaited; --strict lists them\n",
                 baker.Awaited());
  return baker.Problems().empty();
}
