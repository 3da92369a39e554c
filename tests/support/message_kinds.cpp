/*
 * Lists the messages of each direction from the protocol's own macros and can write a sample of
 * each. The lists keep the parameter types as text, and filled() reads that text back to decide
 * which bytes to write.
 */
#include "support/message_kinds.h"

#include <map>

#include "engine/text/text.h"
#include "net/rmi/messages.h"

// Drops the context and turns the remaining arguments into one string, such as "uint32_t, Guid".
#define MESSAGE_KIND(id, name, context, ...) {id, #name, #__VA_ARGS__},
const std::vector<MessageKind> kMessagesToServer = {
    LoginC2S_MESSAGES(MESSAGE_KIND) LobbyC2S_MESSAGES(MESSAGE_KIND) ProductC2S_MESSAGES(MESSAGE_KIND)
        BattleC2S_MESSAGES(MESSAGE_KIND) RankingC2S_MESSAGES(MESSAGE_KIND) GlobalC2S_MESSAGES(MESSAGE_KIND)};
const std::vector<MessageKind> kMessagesToProgram = {
    LoginS2C_MESSAGES(MESSAGE_KIND) LobbyS2C_MESSAGES(MESSAGE_KIND) ProductS2C_MESSAGES(MESSAGE_KIND)
        BattleS2C_MESSAGES(MESSAGE_KIND) RankingS2C_MESSAGES(MESSAGE_KIND) GlobalS2C_MESSAGES(MESSAGE_KIND)};

Message messageOf(RmiId id, const std::vector<uint8_t>& values) {
  Message message;
  message.write(static_cast<uint16_t>(id));
  message.writeBytes(values);
  return message;
}

// Writes the id, then the values in their declared order. A plain type becomes bytes of 1, so a
// uint16_t reads as 0x0101, or 257. A record fills and writes itself, and a type found in neither
// list adds nothing.
Message MessageKind::filled(const Filling& how) const {
  static const std::map<std::string_view, size_t> kPlain = {
      {"uint8_t", 1}, {"uint16_t", 2}, {"uint32_t", 4}, {"uint64_t", 8}, {"Guid", 16}};
  Message message = messageOf(id, {});
  for (const std::string& type : split(values, U',')) {
    const std::string_view typeName = trimmed(type);
    if (const auto plain = kPlain.find(typeName); plain != kPlain.end())
      message.writeBytes(std::vector<uint8_t>(plain->second, 1));
    for (const RecordKind& record : recordKinds()) {
      if (record.name != typeName) continue;
      const auto value = record.make();
      record.fill(*value, how);
      value->Write(message);
    }
  }
  return message;
}
