{ -- The country has something for the player: the first of these that holds.
    triggerFunc = function()
        local guide = AppStatic:getManager("guide.guidemgr")
        local records = AppStatic:getManager("playerdata.playerdatamgr")
        local rules = AppStatic.common.LogicGlobalDef
        local war = AppStatic:getManager("campaignmap.campaignmapmgr")
        local me = records:GetPlayerDataOne("warjoiner", { warPlayerId = records.m_nPlayerID })
        local function hasChest() return guide:IsHaveDot("liveness.uilivenessbonus") and "活跃宝箱可以打开了。" end
        if not me then return hasChest() end
        local country = records:GetPlayerDataOne("warcountry", { countryId = me.countryId })
        local silver = AppStatic:getManager("currency.currencymanager"):GetCurrency(13)
        local title = war:GetWarTitleTmpl(me.workId)

        local function canRuleHomeCity()
            local city = country and records:GetPlayerDataOne("warcity", { cityId = country.homeCity })
            local power = city and war:GetWarCityBuildingPowerTmpl(country.homeCity)
            if records:GetPlayerDataOne("warplyPowerCity", { cityId = country.homeCity }) then return false end  -- he does already
            if not power or me.totalDevote + me.devote < power.countrydevote then return false end
            local own = records:GetPlayerDataOne("warDevotePlayer", { warcityId = city.dataId })
            return (own and own.cityDevote or 0) >= power.privatedevote
        end
        local function hasTaskReward()
            for _, task in pairs(records:GetPlayerDataAll("warPlyTask")) do
                local row = war:GetWarTaskTmpl(task.tmplId)
                if row and not records:GetPlayerDataOne("warTaskGetReward", { tmplId = task.tmplId }) and task.value >= row.parama
                    and me.workId >= row.workerlimit then return true end
            end
        end
        local function canBuildInFief()
            for _, fief in pairs(records:GetPlayerDataAll("warplyPowerCity")) do
                local rows = war:GetWarCityBuildingTmpls(fief.cityId, false)
                if rows and next(rows) and silver >= rules.War_Upgradebuild_CostSilver
                    and os.time() >= me.buildColdTime - rules.War_Citybuild_MaxColdTime then return true end
            end
        end
        local function canRise()
            local player = records:GetPlayerDataOne("player")
            return country and title and country.level >= title.countrylevel and player.devote >= title.countrydevote
        end
        local function canImproveChariot()
            local chariot, level = war:GetWarCarTmpl(1), math.max(1, me.crossbowChariotLv)
            local step = chariot and chariot.levelcost[level]
            return step and title and silver >= step.costVal and level < title.chariotlvlimit
        end
        return canRuleHomeCity() and "您可以在王城开辟封地了。" or hasTaskReward() and "赛季征程的奖励可以领取了。" or canBuildInFief() and "封地的建筑可以升级了。"
            or canRise() and "您的爵位可以晋升了。" or canImproveChariot() and "您的战车可以升级了。" or hasChest()
    end,
    openFunc = function()
        local reminder = AppStatic:getManager("guide.guidemgr"):GetLsTempGuideTriggerTmpl(1).triggerFunc()
        AppStatic:getManager("plot.plotmgr"):ForceOpenPlot(1234567, { reminder })
    end,
}
