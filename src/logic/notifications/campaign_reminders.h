#pragma once

/// The phone's notifications about the current campaign: its next milestone, and a kit bag that the player has won.
namespace Logic::CampaignReminders {

/// Call it after a match, when its runs have been counted.
void MatchEnded();
/// Updates the scheduled notifications. Call it when the player's runs or his received boxes have changed, and when he leaves the app.
void Schedule();

}
