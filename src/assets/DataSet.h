#pragma once
// DataSet: small tables of named texts, to be written out as JSON.
//
//   DataSet set;
//   ConvertDataSetToJson::AddDataSetData(set, "Login", "id", 7, "name", "Ann");
//   ConvertDataSetToJson::Convert(set)   // { "id":"7","name":"Ann"}
//
// A set of one table is written without the table's name. In a single table rows stand without brackets.

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/text/format.h"

struct DataColumn {
  std::string ColumnName;
};

struct DataRow {
  std::map<std::string, std::string, std::less<>> Datas;  // by column
};

struct DataTable {
  std::string TableName;
  bool bSingle = false;
  std::vector<DataRow> Rows;
  std::vector<DataColumn> Columns;

  static DataRow NewRow() { return {}; }
  void AddColumn(std::string_view name);  // unless it is there
};

struct DataSet {
  std::vector<DataTable> Tables;
};

struct ConvertDataSetToJson {
  // A new row of up to three columns; table and columns are made when they are missing.
  template <class... Data>
  static void AddDataSetData(DataSet& set, std::string_view table, const Data&... namesAndValues) {
    static_assert(sizeof...(Data) == 2 || sizeof...(Data) == 4 || sizeof...(Data) == 6);
    AddRow(set, table, {fillIn("{0}", namesAndValues)...});
  }
  static std::string Convert(const DataSet& set);

 private:
  static void AddRow(DataSet& set, std::string_view table, const std::vector<std::string>& namesAndValues);
};
