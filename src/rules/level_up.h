#pragma once
// LevelUp: a weapon, a card or a gem on its way to a higher level. It finds what can be used up for it,
// others of its kind or items, keeps what the player has chosen of that, and tells what it brings and costs.
//
//   LevelUpOf<CardData> growth;
//   if (growth.Begin(uid)) growth.Offer(LevelUp::Materials::Items, false);

#include <map>
#include <vector>

#include "rules/thing_growth.h"

namespace GameSupport {

class LevelUp {
 public:
  enum class Materials { Things, Items };
  struct Stand {  // how far it has come
    int32_t level = 0;
    int32_t exp = 0;
  };
  virtual ~LevelUp() = default;

  // --- What grows. After a false, when it isn't owned any more, nothing else may be asked.
  virtual bool Begin(int64_t uid) = 0;
  virtual Stand Now() const = 0;
  virtual int32_t MaxLevel() const = 0;
  virtual int32_t LevelAt(int32_t exp) const = 0;
  virtual float GaugeAt(const Stand& stand) const = 0;
  bool IsFull() const { return Now().level >= MaxLevel(); }

  // --- What can be used up, by unique ids. Sorted down, things begin with the best, but gems and items with
  // the simplest.
  void Offer(Materials kind, bool sortUp);  // looks anew, and forgets what was chosen
  void Sort(bool sortUp);
  Materials Kind() const { return kind_; }
  const std::vector<int64_t>& List() const { return list_; }
  bool HasItems() const { return !FindItems(false).empty(); }

  // --- What is chosen
  enum class Reply {
    Taken,
    NoMore,  // of this stack, or at once
    Enough   // for the highest level
  };
  Reply Add(int64_t uid);  // a thing, or one of a stack
  // Chooses anew by itself, until it is enough: items as they are listed, things as Expendables() says. False
  // when there are only others.
  bool Fill();
  void Remove(int64_t uid) { chosen_.erase(uid); }
  void Clear() { chosen_.clear(); }
  int32_t CountOf(int64_t uid) const { return chosen_.contains(uid) ? chosen_.at(uid) : 0; }
  int32_t Count() const;
  int32_t Gain() const;  // experience, as far as there is room for it
  int32_t Cost() const;  // in gold, before any campaign
  std::vector<int64_t> ChosenThings() const;
  SharedList<MatItemData> ChosenItems() const;

 protected:
  virtual std::vector<int64_t> FindThings(bool sortUp) const = 0;
  virtual std::vector<int64_t> FindItems(bool sortUp) const = 0;
  virtual eContentsPosKind KindOfThings() const = 0;
  virtual int32_t ExpLeft() const = 0;
  virtual int32_t ExpOfThings() const = 0;
  virtual int32_t CostOfThings() const = 0;
  virtual int32_t CostOfItems() const = 0;

 private:
  int32_t ChosenExp() const;

  Materials kind_ = Materials::Things;
  std::vector<int64_t> list_;
  std::map<int64_t, int32_t> chosen_;  // how many of each
};

template <class Data>
class LevelUpOf final : public LevelUp {
 public:
  const Shared<Data>& Thing() const { return thing_; }

  bool Begin(int64_t uid) override { return (thing_ = Find(uid)) && thing_->TableData; }
  Stand Now() const override { return {thing_->Level, thing_->Exp}; }
  int32_t MaxLevel() const override { return rules_.maxLevel(*thing_); }
  int32_t LevelAt(int32_t exp) const override { return rules_.levelAt(*thing_, exp); }
  float GaugeAt(const Stand& stand) const override { return rules_.gaugeAt(*thing_, stand.level, stand.exp); }

 protected:
  std::vector<int64_t> FindThings(bool sortUp) const override;
  std::vector<int64_t> FindItems(bool sortUp) const override;
  eContentsPosKind KindOfThings() const override { return rules_.kind; }
  int32_t ExpLeft() const override { return rules_.expLeft(*thing_); }
  int32_t ExpOfThings() const override { return rules_.expOf(Chosen()); }
  int32_t CostOfThings() const override { return rules_.costOf(*thing_, Chosen()); }
  int32_t CostOfItems() const override;

 private:
  const ThingGrowth<Data>& rules_ = GrowthOf<Data>();
  Shared<Data> Find(int64_t uid) const;
  SharedList<Data> Chosen() const;

  Shared<Data> thing_;
};

extern template class LevelUpOf<WeaponData>;
extern template class LevelUpOf<CardData>;
extern template class LevelUpOf<GemData>;

}  // namespace GameSupport
