#pragma once
#include <cstdint>

#include "game/kernel/containers.h"
#include "game/kernel/players.h"
#include "game/model/results.h"

// What a team's round is worth: the sum of all rules that apply to it.
namespace game {

class ITeamScoreRule {
 public:
  virtual ~ITeamScoreRule() = default;
  virtual bool IsApplicable(const TeamRoundResult& team) const = 0;
  virtual std::int32_t Score(const TeamRoundResult& team) const = 0;
  // The rule's share of the score, under the name of its kind.
  virtual KeyContainer ScoreDetails(const TeamRoundResult& team) const = 0;
};

// Judges what the partners bid and took together.
class TeamBidRule : public ITeamScoreRule {
 public:
  bool IsApplicable(const TeamRoundResult& team) const override { return IsApplicable(team.Sum()); }
  std::int32_t Score(const TeamRoundResult& team) const override { return Score(team.Sum()); }
  KeyContainer ScoreDetails(const TeamRoundResult& team) const override;

  virtual bool IsApplicable(const PlayerRoundResult& result) const = 0;
  virtual std::int32_t Score(const PlayerRoundResult& result) const = 0;
};

class OverTrickBonusRule : public TeamBidRule {
 public:
  static constexpr std::int32_t NoLimit = -1;
  explicit OverTrickBonusRule(std::int32_t scorePerOverTrick, std::int32_t overTrickLimit = NoLimit)
      : scorePerOverTrick_(scorePerOverTrick), overTrickLimit_(overTrickLimit) {}

  using TeamBidRule::IsApplicable, TeamBidRule::Score;
  bool IsApplicable(const PlayerRoundResult& result) const override;
  std::int32_t Score(const PlayerRoundResult& result) const override;

 private:
  std::int32_t scorePerOverTrick_;
  std::int32_t overTrickLimit_;
};

// Pays for each trick of the bid, whatever was taken.
class ContractRule : public TeamBidRule {
 public:
  explicit ContractRule(std::int32_t pointsPerTrick) : pointsPerTrick_(pointsPerTrick) {}

  using TeamBidRule::IsApplicable, TeamBidRule::Score;
  std::int32_t Score(const PlayerRoundResult& result) const override { return result.bid.Value() * pointsPerTrick_; }

 private:
  std::int32_t pointsPerTrick_;
};

struct MakeContractRule : ContractRule {
  using ContractRule::ContractRule, ContractRule::IsApplicable;
  bool IsApplicable(const PlayerRoundResult& result) const override;
};

struct BreakContractRule : ContractRule {
  using ContractRule::ContractRule, ContractRule::IsApplicable;
  bool IsApplicable(const PlayerRoundResult& result) const override;
};

// A bid of exactly ten has a price of its own. It is asked of the person's seat and, since a team's sum carries the
// team's number for a seat, of the person's team; the opponents never get it.
template <class TContractRule>
class TenRule : public TContractRule {
 public:
  TenRule(std::int32_t price, std::int32_t pointsPerTrick) : TContractRule(pointsPerTrick), price_(price) {}

  std::int32_t Score(const TeamRoundResult& team) const override {
    auto* south = team.GetPlayerResult(Players::SouthSeat);
    return Score(team.Sum()) + (south ? Score(*south) - TContractRule::Score(*south) : 0);
  }
  std::int32_t Score(const PlayerRoundResult& result) const override {
    constexpr std::int32_t Ten = 10;
    bool isTen = result.seat == Players::SouthSeat && result.bid.Value() == Ten && result.tricks <= Ten &&
                 TContractRule::IsApplicable(result);
    return isTen ? price_ : TContractRule::Score(result);
  }

 private:
  std::int32_t price_;
};
using TenForTwoHundredRule = TenRule<MakeContractRule>;
using BreakingTenForTwoHundredRule = TenRule<BreakContractRule>;

// Judges each nil bidder alone.
class NilRule : public ITeamScoreRule {
 public:
  bool IsApplicable(const TeamRoundResult& team) const override;
  std::int32_t Score(const TeamRoundResult& team) const override;
  KeyContainer ScoreDetails(const TeamRoundResult& team) const override;

  bool IsApplicable(const PlayerRoundResult& result) const;
  std::int32_t Score(const PlayerRoundResult&) const { return points_; }

 protected:
  enum class Outcome { Made, Broken };
  NilRule(bool isBlind, Outcome outcome, std::int32_t points) : isBlind_(isBlind), outcome_(outcome), points_(points) {}

 private:
  bool isBlind_;
  Outcome outcome_;
  std::int32_t points_;
};

struct NilBonusRule : NilRule {
  explicit NilBonusRule(std::int32_t bonus) : NilRule(false, Outcome::Made, bonus) {}
};
struct BreakNilRule : NilRule {
  explicit BreakNilRule(std::int32_t deduction) : NilRule(false, Outcome::Broken, deduction) {}
};
struct BlindNilBonusRule : NilRule {
  explicit BlindNilBonusRule(std::int32_t bonus) : NilRule(true, Outcome::Made, bonus) {}
};
struct BreakBlindNilRule : NilRule {
  explicit BreakBlindNilRule(std::int32_t deduction) : NilRule(true, Outcome::Broken, deduction) {}
};

// Costs a penalty each time the bags of the whole game reach another multiple of the limit.
class SandBagRule : public ITeamScoreRule {
 public:
  SandBagRule(std::int32_t sandBagLimit, std::int32_t deduction) : sandBagLimit_(sandBagLimit), deduction_(deduction) {}

  std::int32_t Deduction() const { return deduction_; }
  bool IsApplicable(const TeamRoundResult& team) const override;
  std::int32_t Score(const TeamRoundResult& team) const override;
  KeyContainer ScoreDetails(const TeamRoundResult& team) const override;
  // Zero just when the count has reached a multiple of the limit.
  std::int32_t CarriedBagAmountAfterPenalty(const TeamRoundResult& team) const;

 private:
  std::int32_t OpenBags(const TeamRoundResult& team) const;

  std::int32_t sandBagLimit_;
  std::int32_t deduction_;
};

}  // namespace game
