// Reports to the channel about the player's role. Which kinds a channel wants, and how, the settings' tables
// tell.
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

// Absent values stay nil. Nothing happens without a kit or without the player's records.
void GatherGameData(int kind, const script::Value& moneyNum = {}, const script::Value& itemName = {},
                    const script::Value& itemNumber = {}, const script::Value& itemPrice = {});

// What the player has, as the maps of reports and payments name it.
void AddCurrencies(script::Table values);
