#pragma once
// How screens write about a badge. Its first option is the main one: it names the badge and has its own
// colour.

#include <span>
#include <string>

#include "core/widgets/UIGaugeUnit.h"
#include "engine/ui/sprite.h"
#include "state/records/equipment.h"

enum class BadgeTone : int32_t { Raised = 224, Lowered = 225, Quiet = 227 };  // texts that colour a number

void ShowBadgeFace(Label* name, Picture* icon, const Shared<BadgeData>& badge);  // null: neither

// A line each for what an option gives at that level; its gauge tells how good the roll was.
void ShowBadgeOptions(std::span<const Ref<UIGaugeUnit>> lines, const BadgeData* badge, int32_t level,
                      BadgeTone tone = BadgeTone::Raised);

std::string BadgeAttempts(int32_t left, BadgeTone tone = BadgeTone::Quiet);
