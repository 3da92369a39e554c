/*
 * Turns a list of records into a stream of marked binary objects and back, with field names and
 * types taken from a Shape. write needs one pass, because the object numbers follow from the count
 * of records. Reader takes two steps: readObject files the objects in maps by their numbers, then
 * listOf follows the references from the list to its array, the records and their byte arrays. A
 * failed check clears isSound_ for good, and read then gives nothing instead of a partial list.
 */
#include "core/util/TransSerialize.h"

#include <algorithm>
#include <map>

#include "engine/kit/message.h"
#include "engine/text/text.h"

// A stream is a row of objects, each with a number by which others refer to it:
//
//   head, name of the program
//   the list     its array, the count of its records, a version
//   the array    a reference for each record
//   the records  the first one tells names and types of the fields for all
//   the byte arrays to which the records refer
//   end

namespace TransSerialize::detail {

namespace {

// A mark opens an object or, for references and nulls, an entry within one. The underlying type
// matters: it makes Writer::add choose the overload for one byte, where an int would take the one
// for int32_t.
enum Mark : uint8_t {
  kHead = 0,
  kRecordLikeAnother = 1,
  kSystemClass = 4,
  kClass = 5,
  kArray = 7,
  kReference = 9,
  kNull = 10,
  kEnd = 11,
  kLibrary = 12,
  kFewNulls = 13,
  kNulls = 14,
  kNumbers = 15,
};
enum FieldType : uint8_t { kNumberField = 0, kClassField = 4, kNumbersField = 7 };
enum NumberType : uint8_t { kByte = 2, kInt32 = 8 };

// Records are numbered from 4 and byte arrays follow them: with 3 records, these are 4 to 6 and
// the first byte array is 7.
constexpr int32_t kListId = 1, kLibraryId = 2, kArrayId = 3, kFirstRecordId = 4;
const std::vector<std::string_view> kListFields{"_items", "_size", "_version"};

FieldType typeOf(const Value& value) {
  return std::holds_alternative<ByteArray>(value) ? kNumbersField : kNumberField;
}

class Writer {
 public:
  template <class... Values>
  void write(const Values&... values) {
    (add(values), ...);
  }
  std::span<const uint8_t> bytes() const { return out_.bytes(); }

 private:
  void add(uint8_t value) { out_.write(value); }
  void add(int32_t value) { out_.write(value); }
  void add(const ByteArray& value) { out_.writeBytes(value); }
  void add(std::string_view text) {  // behind its length, seven bits a byte
    // The top bit says that more follows: a length of 300 goes out as 0xAC, its low seven bits
    // with that bit set, and then 0x02.
    size_t length = text.size();
    for (; length >= 0x80; length >>= 7) add(static_cast<uint8_t>(length | 0x80));
    add(static_cast<uint8_t>(length));
    add(ByteArray(text.begin(), text.end()));
  }

  engine::Message out_;
};

// After the first thing that is wrong everything reads as 0, and the stream counts as damaged.
class Reader {
 public:
  Reader(const Shape& shape, std::string_view bytes)
      : shape_(shape), in_(std::vector<uint8_t>(bytes.begin(), bytes.end())) {}

  std::optional<std::vector<Record>> read() {
    require(take<uint8_t>() == kHead);
    const int32_t rootId = number();
    number(), number(), number();  // of the format's own versions
    // Damage ends the loop as well: the mark then reads as 0, which readObject doesn't take for an
    // object. Bytes behind the end mark are not looked at.
    while (isSound_ && readObject()) {
    }
    std::vector<Record> records = listOf(rootId);
    // Asked after listOf, since its checks can fail too.
    return isSound_ ? std::optional(std::move(records)) : std::nullopt;
  }

 private:
  struct List {
    int32_t arrayId = 0;
    int32_t size = 0;
  };

  void require(bool condition) { isSound_ = isSound_ && condition; }
  template <class T>
  T take() {
    T value{};
    require(isSound_ && in_.read(value));
    return value;
  }
  int32_t number() { return take<int32_t>(); }
  ByteArray bytes(int64_t length) {
    // The length is compared with what is left before memory is taken for it, so a huge length in
    // a short stream allocates nothing.
    require(length >= 0 && length <= static_cast<int64_t>(in_.left()));
    ByteArray value(isSound_ ? length : 0);
    in_.readBytes(value);
    return value;
  }
  std::string text() {
    int64_t length = 0;
    // Five bytes at most, with shifts from 0 to 28. They can carry 35 bits, more than an int32_t
    // holds, hence the wider length.
    for (int shift = 0; shift < 35; shift += 7) {
      const auto part = take<uint8_t>();
      length |= int64_t{part & 0x7F} << shift;
      if (part < 0x80) break;
    }
    const ByteArray value = bytes(length);
    return std::string(value.begin(), value.end());
  }

  // False at the end.
  bool readObject() {
    const auto mark = take<uint8_t>();
    switch (mark) {
      case kLibrary: number(), text(); break;
      case kSystemClass:
      case kClass: readClass(mark); break;
      case kRecordLikeAnother: {
        const int32_t id = number();
        // The record named here must have been read already. Its fields needn't be looked up,
        // because every record has those of the shape.
        require(records_.contains(number()));
        readRecord(id);
        break;
      }
      case kArray: readReferences(); break;
      case kNumbers: {
        const int32_t id = number(), length = number();
        require(take<uint8_t>() == kByte);
        byteArrays_[id] = bytes(length);
        break;
      }
      default: require(mark == kEnd); return false;
    }
    return true;
  }

  // Reads an object that brings its own description. Fields named as in kListFields make it the
  // list; anything else has to match the shape and is read as a record.
  void readClass(uint8_t mark) {
    const int32_t id = number();
    text();
    // The clamp keeps a damaged count from making a large vector; a negative one counts as 0.
    std::vector<std::string> names(std::clamp(number(), 0, kMostFields));
    for (std::string& name : names) name = text();
    std::vector<uint8_t> types(names.size());
    for (uint8_t& type : types) type = take<uint8_t>();
    // The types of all fields come first and their details after them, hence a second loop: name
    // and library for a class, the kind of number for the rest.
    for (const uint8_t type : types) {
      if (type == kClassField)
        text(), number();
      else
        require(take<uint8_t>() == (type == kNumbersField ? kByte : kInt32));
    }
    // Only a kClass names its library at the end; skipping this number would shift all that
    // follows.
    if (mark == kClass) number();

    if (std::equal(names.begin(), names.end(), kListFields.begin(), kListFields.end())) {
      require(types == std::vector<uint8_t>{kClassField, kNumberField, kNumberField});
      const int32_t arrayId = reference();
      lists_[id] = {arrayId, number()};
      // The version is not used, but has to be read to reach the next object.
      number();
    } else {
      require(std::equal(names.begin(), names.end(), shape_.fieldNames.begin(), shape_.fieldNames.end()));
      require(std::equal(types.begin(), types.end(), shape_.empty.begin(), shape_.empty.end(),
                         [](uint8_t type, const Value& value) { return type == typeOf(value); }));
      readRecord(id);
    }
  }

  // The number of another object; 0 for none.
  int32_t reference() {
    const auto mark = take<uint8_t>();
    require(mark == kReference || mark == kNull);
    return mark == kReference ? number() : 0;
  }

  // A byte array follows later: its number takes its place until then.
  void readRecord(int32_t id) {
    std::vector<int32_t>& values = records_[id];
    // If a number comes twice, the later record replaces the earlier one.
    values.clear();
    for (const Value& value : shape_.empty)
      values.push_back(typeOf(value) == kNumbersField ? reference() : number());
  }

  // Behind its records an array may have room for more.
  void readReferences() {
    std::vector<int32_t>& references = arrays_[number()];
    require(take<uint8_t>() == 0 && number() == 1);  // of one dimension
    int64_t left = number();
    require(take<uint8_t>() == kClassField);
    text(), number();
    // Records come first, then nulls; a reference after a null is damage. An array of 8 with 3
    // records has three references and, say, a kFewNulls of 5, which brings left to 0.
    for (bool isFilled = true; isSound_ && left > 0;) {
      const auto mark = take<uint8_t>();
      if (mark == kReference) {
        require(isFilled);
        references.push_back(number());
        --left;
        continue;
      }
      isFilled = false;
      const int64_t count = mark == kNull       ? 1
                            : mark == kFewNulls ? take<uint8_t>()
                            : mark == kNulls    ? number()
                                                : 0;
      // An unknown mark gave 0 and fails here, as does a run of nulls longer than the array.
      require(count > 0 && count <= left);
      left -= count;
    }
  }

  // Each object is used once, so that a short text can't make a large list.
  template <class T>
  T used(std::map<int32_t, T>& objects, int32_t id) {
    auto node = objects.extract(id);
    require(!node.empty());
    // The empty value lets callers go on until they test isSound_.
    return node.empty() ? T() : std::move(node.mapped());
  }

  std::vector<Record> listOf(int32_t id) {
    const List list = used(lists_, id);
    const std::vector<int32_t> references = used(arrays_, list.arrayId);
    // Only the filled places are in references, so this test keeps the index below in range.
    require(list.size >= 0 && static_cast<size_t>(list.size) <= references.size());
    std::vector<Record> result;
    for (int32_t i = 0; isSound_ && i < list.size; ++i) {
      const std::vector<int32_t> values = used(records_, references[i]);
      Record record = shape_.empty;
      // If the record wasn't found, values is empty; the test of isSound_ keeps it from being
      // indexed. A reference of 0 leaves the shape's own empty value in place.
      for (size_t k = 0; isSound_ && k < record.size(); ++k)
        if (typeOf(record[k]) == kNumberField)
          record[k] = values[k];
        else if (values[k] != 0)
          record[k] = used(byteArrays_, values[k]);
      result.push_back(std::move(record));
    }
    return result;
  }

  static constexpr int32_t kMostFields = 64;
  const Shape& shape_;
  engine::Message in_;
  bool isSound_ = true;
  std::map<int32_t, List> lists_;
  std::map<int32_t, std::vector<int32_t>> arrays_;
  std::map<int32_t, std::vector<int32_t>> records_;
  std::map<int32_t, ByteArray> byteArrays_;
};

}  // namespace

// The records must have the shape's fields in its order and types, which isn't checked here.
// Without records no description of them is written, and read gives back an empty list.
std::string write(const Shape& shape, const std::vector<Record>& records) {
  const auto count = static_cast<int32_t>(records.size());
  const std::string arrayName = std::string(shape.recordName) + "[]";
  Writer out;
  out.write(kHead, kListId, -1, 1, 0);
  out.write(kLibrary, kLibraryId, std::string_view("game"));

  out.write(kSystemClass, kListId, std::string_view("List"), static_cast<int32_t>(kListFields.size()));
  for (const std::string_view field : kListFields) out.write(field);
  out.write(kClassField, kNumberField, kNumberField, std::string_view(arrayName), kLibraryId, kInt32, kInt32);
  // The count goes out twice, as _size and again as _version.
  out.write(kReference, kArrayId, count, count);

  // The 0 is spelled as uint8_t because a plain 0 would be written as an int32_t, and the reader
  // takes a single byte here.
  out.write(kArray, kArrayId, uint8_t{0}, 1, count, kClassField, shape.recordName, kLibraryId);
  for (int32_t i = 0; i < count; ++i) out.write(kReference, kFirstRecordId + i);

  // Points into records, which outlives the call, so the bytes aren't copied.
  std::vector<const ByteArray*> byteArrays;
  const int32_t firstByteArrayId = kFirstRecordId + count;
  for (int32_t i = 0; i < count; ++i) {
    if (i == 0) {
      out.write(kClass, kFirstRecordId, shape.recordName, static_cast<int32_t>(shape.fieldNames.size()));
      for (const std::string_view field : shape.fieldNames) out.write(field);
      for (const Value& value : shape.empty) out.write(typeOf(value));
      for (const Value& value : shape.empty) out.write(typeOf(value) == kNumbersField ? kByte : kInt32);
      out.write(kLibraryId);
    } else {
      out.write(kRecordLikeAnother, kFirstRecordId + i, kFirstRecordId);
    }
    for (const Value& value : records[i]) {
      if (const auto* number = std::get_if<int32_t>(&value)) {
        out.write(*number);
        continue;
      }
      // Numbers are given in the order in which the arrays are met: with 3 records the first is 7,
      // the next 8. Empty arrays get one too.
      out.write(kReference, firstByteArrayId + static_cast<int32_t>(byteArrays.size()));
      byteArrays.push_back(&std::get<ByteArray>(value));
    }
  }
  // The same order as above, so that each array carries the number its record refers to.
  for (size_t i = 0; i < byteArrays.size(); ++i)
    out.write(kNumbers, firstByteArrayId + static_cast<int32_t>(i),
              static_cast<int32_t>(byteArrays[i]->size()), kByte, *byteArrays[i]);
  out.write(kEnd);
  return std::string(out.bytes().begin(), out.bytes().end());
}

std::optional<std::vector<Record>> read(const Shape& shape, std::string_view bytes) {
  return Reader(shape, bytes).read();
}

std::string toBase64(std::string_view bytes) { return engine::base64Encode(bytes); }
std::optional<std::string> fromBase64(std::string_view text) { return engine::base64Decode(text); }

}  // namespace TransSerialize::detail
