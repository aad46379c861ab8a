// Tables of the game's content. A row names its columns once, in COLUMNS; the reader, the baker and tests go by that.
//
//   struct BuffVo { uint32_t Id = 0; std::string Name; COLUMNS(Id, Name) };
//   class BuffCFG : public Table<"Buff", BuffVo, &BuffVo::Id> {};
//
// Without a key column items is a list; with several its key is their text, joined by "_".
#pragma once
#include <concepts>
#include <deque>
#include <unordered_map>

#include "data/tables/binary.h"

// Visited one by one: tuples of forty columns would cost every file that includes a table seconds to compile.
#define COLUMNS(...)                                            \
  static constexpr std::string_view columnNames = #__VA_ARGS__; \
  template <class Visit>                                        \
  void EachColumn(Visit&& visit) {                              \
    VisitEach(visit, __VA_ARGS__);                              \
  }                                                             \
  template <class Visit>                                        \
  void EachColumn(Visit&& visit) const {                        \
    VisitEach(visit, __VA_ARGS__);                              \
  }

template <class Visit, class... Columns>
void VisitEach(Visit& visit, Columns&... columns) {
  (visit(columns), ...);
}

// The key "12_3" of a row with several key columns, made without touching the heap.
class TableKey {
 public:
  template <std::integral... Parts>
  explicit TableKey(Parts... parts) {
    ((length += size_t(std::snprintf(text + length, sizeof text - length, "_%lld", (long long)parts))), ...);
  }
  operator std::string_view() const { return {text + 1, length - 1}; }

 private:
  char text[64];
  size_t length = 0;
};

// The row of a thing's level or, where the table ends below it, of the highest level that there is; none for an unknown
// thing. Whoever had reached the level in another version of the game keeps what this one can give him.
template <class Table>
auto* RowAtLevel(uint32_t id, uint32_t level) {
  constexpr uint32_t mostLevels = 100;
  level = std::min(level, mostLevels);
  auto* row = Table::items.Find(TableKey(id, level));
  while (!row && level > 0) row = Table::items.Find(TableKey(id, --level));
  return row;
}

struct TextHash {
  using is_transparent = void;
  size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};

// The rows of a table in file order. Rows stay where they are until Clear.
template <class Row>
class TableList {
 public:
  explicit TableList(const char* name) : name(name) {}
  TableList(TableList&&) = default;  // a copy's index would point into the original
  TableList& operator=(TableList&&) = default;

  size_t size() const { return rows.size(); }
  bool empty() const { return rows.empty(); }
  auto begin() const { return rows.begin(); }
  auto end() const { return rows.end(); }

  const Row& operator[](size_t index) const {
    if (index >= rows.size()) throw std::out_of_range(std::string(name) + " has no row at " + std::to_string(index));
    return rows[index];
  }

  void Add(Row row) { rows.push_back(std::move(row)); }
  void Clear() { rows.clear(); }

 protected:
  const char* name;
  std::deque<Row> rows;
};

// A table whose rows are found by a number or a text.
template <class Row, class Key, auto... KeyColumns>
class TableMap : public TableList<Row> {
  static constexpr bool byText = std::same_as<Key, std::string>;
  using Asked = std::conditional_t<byText, std::string_view, Key>;

 public:
  using TableList<Row>::TableList;

  // The row with this key, or null.
  const Row* Find(Asked key) const {
    auto found = index.find(key);
    return found == index.end() ? nullptr : found->second;
  }
  bool ContainsKey(Asked key) const { return Find(key); }

  const Row& operator[](Asked key) const {
    if (const Row* row = Find(key)) return *row;
    throw std::out_of_range(std::string(this->name) + " has no row " + KeyText(key));
  }

  void Add(Row row) {
    Key key = KeyOf(row);
    if (index.contains(key)) throw std::invalid_argument(std::string(this->name) + " has two rows " + KeyText(key));
    this->rows.push_back(std::move(row));
    index.emplace(std::move(key), &this->rows.back());
  }
  void Clear() {
    index.clear();
    this->rows.clear();
  }

  static Key KeyOf(const Row& row) {
    if constexpr (sizeof...(KeyColumns) > 1) return std::string(TableKey(row.*KeyColumns...));
    else return ((row.*KeyColumns), ...);
  }

 private:
  static std::string KeyText(Asked key) {
    if constexpr (byText) return std::string(key);
    else return std::to_string(key);
  }

  std::conditional_t<byText, std::unordered_map<std::string, const Row*, TextHash, std::equal_to<>>,
                     std::unordered_map<Key, const Row*>>
      index;
};

class BaseCFG {
 public:
  virtual const char* Name() const = 0;
  // Adds all rows of a table file.
  virtual void Read(BinaryReader& reader) = 0;

  // For the baker and for tests: rows made of texts, and the file that Read expects.
  virtual std::vector<std::string> ColumnNames() const = 0;
  // Adds a row whose cells belong to the columns with these numbers; the others stay 0 or empty.
  virtual void AddRow(const std::vector<size_t>& columns, const std::vector<std::string_view>& cells) = 0;
  virtual std::string Write() const = 0;
  virtual void Clear() = 0;

 protected:
  // Tables live as long as the program. A virtual destructor would make every file compile every table it sees.
  ~BaseCFG() = default;
};

// A cell that its column can't hold.
struct CellError : std::invalid_argument {
  CellError(size_t cell, const std::string& what) : std::invalid_argument(what), cell(cell) {}
  size_t cell;  // position in the row's text
};

void ParseCell(uint32_t& value, std::string_view text);
void ParseCell(int32_t& value, std::string_view text);
void ParseCell(std::string& value, std::string_view text);

std::vector<std::string> SplitColumnNames(std::string_view names);

struct TableName {
  char text[32] = {};
  template <size_t N>
  constexpr TableName(const char (&name)[N]) {
    std::copy_n(name, N, text);
  }
};

template <class Row, auto... KeyColumns>
struct TableItems {
  using type = TableMap<Row, std::string, KeyColumns...>;
};
template <class Row>
struct TableItems<Row> {
  using type = TableList<Row>;
};
template <class Row, class Column, Column Row::*key>
struct TableItems<Row, key> {
  using type = TableMap<Row, Column, key>;
};

template <class Table>
class TableFile;

// Only the rows: what reads and writes them is compiled where the list of all tables asks for it, not in every file.
template <TableName name, class RowType, auto... KeyColumns>
class Table {
 public:
  using Row = RowType;
  static typename TableItems<Row, KeyColumns...>::type items;

  static constexpr const char* Name() { return name.text; }
  static BaseCFG& Instance() {
    static TableFile<Table> instance;
    return instance;
  }
};

// Out of the class, so that only who uses a table pays for its index.
template <TableName name, class Row, auto... KeyColumns>
typename TableItems<Row, KeyColumns...>::type Table<name, Row, KeyColumns...>::items{name.text};

template <class Table>
class TableFile : public BaseCFG {
  using Row = typename Table::Row;

 public:
  const char* Name() const override { return Table::Name(); }

  void Read(BinaryReader& reader) override {
    for (int32_t count = reader.ReadInt32(); count > 0; count--) {
      Row row;
      row.EachColumn([&](auto& column) { reader.Read(column); });
      Table::items.Add(std::move(row));
    }
  }

  std::vector<std::string> ColumnNames() const override { return SplitColumnNames(Row::columnNames); }

  void AddRow(const std::vector<size_t>& columns, const std::vector<std::string_view>& cells) override {
    Row row;
    for (size_t i = 0; i < cells.size(); i++) {
      size_t number = 0;
      try {
        row.EachColumn([&](auto& column) {
          if (number++ == columns[i]) ParseCell(column, cells[i]);
        });
      } catch (const std::invalid_argument& error) {
        throw CellError(i, error.what());
      }
    }
    Table::items.Add(std::move(row));
  }

  std::string Write() const override {
    std::string bytes;
    WriteBinary(bytes, uint32_t(Table::items.size()));
    for (const Row& row : Table::items) row.EachColumn([&](const auto& column) { WriteBinary(bytes, column); });
    return bytes;
  }

  void Clear() override { Table::items.Clear(); }
};
