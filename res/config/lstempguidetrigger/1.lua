{ -- Reminds the player of something that they can do in their country now. Of several reminders, the first one that applies is shown.
    triggerFunc = function()
        local guide = AppStatic:getManager("guide.guidemgr")
        local records = AppStatic:getManager("playerdata.playerdatamgr")
        local rules = AppStatic.common.LogicGlobalDef
        local war = AppStatic:getManager("campaignmap.campaignmapmgr")
        local me = records:GetPlayerDataOne("warjoiner", { warPlayerId = records.m_nPlayerID })
        if not me then return end  -- between seasons the player can't do any of this
        local country = records:GetPlayerDataOne("warcountry", { countryId = me.countryId })
        local silver = AppStatic:getManager("currency.currencymanager"):GetCurrency(13)
        local title = war:GetWarTitleTmpl(me.workId)

        local function canRuleHomeCity()
            local city = country and records:GetPlayerDataOne("warcity", { cityId = country.homeCity })
            local power = city and war:GetWarCityBuildingPowerTmpl(country.homeCity)
            if not power or me.totalDevote + me.devote < power.countrydevote then return false end
            local fiefs = 0
            for _, fief in pairs(records:GetPlayerDataAll("warplyPowerCity")) do
                if fief.cityId == country.homeCity then return false end  -- the player already has a fief there
                fiefs = fiefs + 1
            end
            if title and fiefs >= title.citypowernum then return false end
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
            if silver < rules.War_Upgradebuild_CostSilver or os.time() < me.buildColdTime - rules.War_Citybuild_MaxColdTime then return false end
            for _, fief in pairs(records:GetPlayerDataAll("warplyPowerCity")) do
                if next(war:GetWarCityBuildingTmpls(fief.cityId, false) or {}) then return true end
            end
        end
        local function canRise()
            local following = war:GetWarTitleTmpl(math.max(1, me.workId) + 1)  -- the next title; after the last one, the first one again
            return country and title and following ~= war:GetWarTitleTmpl(1) and country.level >= title.countrylevel
                and records:GetPlayerDataOne("player").devote >= title.countrydevote
        end
        local function canImproveChariot()
            local chariot, level = war:GetWarCarTmpl(1), math.max(1, me.crossbowChariotLv)
            local step = chariot and chariot.levelcost[level]
            return step and title and silver >= step.costVal and level < title.chariotlvlimit
        end
        return canRuleHomeCity() and "您可以在王城开辟封地了：请在国战地图上点击王城。"
            or hasTaskReward() and "赛季任务的奖励可以领取了：请在国战地图上打开“赛季”。"
            or canBuildInFief() and "您有银币可以建设封地所在的城市了：请在国战地图上点击它。"
            or canRise() and "您的爵位可以晋升了：请打开“国家”，再选择“爵位”。"
            or canImproveChariot() and "您的战车可以升级了：请打开“国家”，再选择“战车”。"
            or guide:IsHaveDot("liveness.uilivenessbonus") and "活跃宝箱可以打开了：请在国战地图上打开“赛季”。"
    end,
    openFunc = function()
        local reminder = AppStatic:getManager("guide.guidemgr"):GetLsTempGuideTriggerTmpl(1).triggerFunc()
        AppStatic:getManager("plot.plotmgr"):ForceOpenPlot(1234567, { reminder })
    end,
}
