// Reports to the channel about the player's role. The settings define which kinds a
// channel wants, and their format.
#pragma once
#include "app/models/login/loginmanager.h"

enum SmTp : int {
    SmTp_SELECT_SERVER = 1,
    SmTp_CREATE_ROLE,
    SmTp_ENTER_GAME,
    SmTp_LEVEL_UP,
    SmTp_EXIT_GAME,
    SmTp_PURCHASE_TOOLS,
    SmTp_CHANGE_NAME,
    SmTp_TASK_COMPLETE,
    SmTp_GUIDE_FINISH,
};

// Sends a report of this kind to the channel. Omitted values stay nil. Does nothing without a kit or without
// the player's records.
void GatherGameData(int kind, const script::Value& moneyNum = {}, const script::Value& itemName = {},
                    const script::Value& itemNumber = {}, const script::Value& itemPrice = {});

// Adds the player's currencies and fighting power, by the names that the maps for reports and payments use.
void AddCurrencyFields(script::Table values);
