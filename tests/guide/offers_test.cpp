// A table that uses a name that the game doesn't offer fails silently: its story, for example, never comes.
// These tests find such names.
#include <sstream>

#include "guide/guidegame.h"
#include "record/player.h"
#include "support/onlinegame.h"
#include "support/tablecalls.h"

namespace {

bool Offers(const script::Value& owner, const std::string& name) {
    const script::ObjectPtr object = owner.AsObject();
    return !owner[name].IsNil() || (object && object->FindMember(name));
}

}  // namespace

TEST_F(GuideGame, TablesCallOnlyExistingFunctions) {
    const TableCalls calls;
    EXPECT_GT(calls.managers.size(), 8u);
    for (const auto& [manager, names] : calls.managers) {
        ASSERT_TRUE(HasManager(manager))
            << names.begin()->second << " asks for an unknown manager: " << manager;
        for (const auto& [name, file] : names)
            EXPECT_TRUE(Offers(FindManager(manager).shared_from_this(), name))
                << file << " calls an unknown function: " << manager << "." << name;
    }
    for (const auto& [path, names] : calls.app) {
        const script::Value module = path.empty() ? script::GetGlobal("AppStatic") : Lua("AppStatic." + path);
        for (const auto& [name, file] : names)
            EXPECT_TRUE(Offers(module, name))
                << file << " calls an unknown function: AppStatic." << path << "." << name;
    }
}

namespace {

// Tables from other sources rely on these names.
const std::map<std::string, std::string> offered{
    {"playerdata.playerdatamgr",
     "GetPlayerData GetPlayerDataAll GetPlayerDataOne GetPlayerDataAmount FastGetPlayerData ClearFastDataAll DeletePlayerData "
     "DeletePlayerDataAll setCoverMapping removeCoverMapping PauseAutoNotify ResumeAutoNotify PauseNotify ResumeNotify "
     "NotifyChange SetDataCache IsDataCache m_nPlayerID m_nServerID m_sServerName lastPlayerID"},
    {"login.loginmanager",
     "Connect Login DoDisConnect GetFirstScene Reset DoReturnToLoginScene ReportBug IsUsePlatform DoPlatformOpt SavePlatParam "
     "GetNetWorkStatus GetPlatParam Payment GatherGameData platformInfo connectStatus isExamine"},
    {"player.playermgr", "GetLevelMaxExp PopCardView PopActivityTypeView levelTmpls"},
    {"sdk.facebookmgr", "GetReward TYPE"},
    {"currency.currencymanager",
     "GetCurrency CheckCurrency GetCurrencyName GetCurrencyGotoDesc GetCurrencyTypeByName GetCurrencyQuality SetCurrency "
     "SetSpeCurrency GetCurrencyString GetCurrencyTotleString CURRENCY_TYPE CURRENCY_NAME"},
    {"cost.costmgr", "CheckCost GetCanCostAmount SetCostComp SetCost AddHint"},
    {"drop.dropmanager",
     "GetRootDropType GetSubDropType GetDropName SortDropList isDropCanMerge MergeDropAry PopRemoteDrop SetDrop SetNodeDrop "
     "SetNodeDropAry SetNodeDropAryContainer DROP_TYPE"},
    {"actpoint.actpointmgr", "GetRecoverTmpl GetCurrentActPoint GetCurrentActPointBuyTmpl BuyActPoint"},
    {"item.itemmanager",
     "SetItemInfo GetEquipAttrTypeDescHtml HaveItemNew HaveSkillBook GetGradeRandEquip GetGradeRandEquipList GetItemTemplate "
     "GetEquipTemplate GetEquipSympTemplate GetEquipExAttrTemplate GetEquipSymbolExAttrTemplate GetEquipChartTemplate "
     "GetEquipChart GetRandSuitCost GetEquipRandExAttrTemplate GetEquipRandExAttrDescTemplate GetRandSuitList GetExtavernTmpl "
     "GetexchartequipList Getblacksmithlevel GetSourceGotoTemplate Tp_Treasure"},
    {"item.forgemanager",
     "GetTotal GetForgeTemplate SetForgeInfo GetCurSmithLevel CheckAvailable GetSmithLevel GetUpWeekTemplate "
     "GetUpDaytimeTemplate getCurrentUp getNextUp getSmithUpgradeEffect"},
    {"shop.shopmgr",
     "GetShopTmpl GetShopTypeRefreshTimeAll GetShopTypeRefreshTime GetShopTypeNextRefreshTime GetShopTypeCurRefreshTime "
     "GetShowDropAry GetShopItemTmplate GetCdShopTmplate"},
    {"vendor.vendormgr", "getVendorList getVendorTmpl"},
    {"hero.heromanager",
     "GetHeroTemplate GetHeroAttrs GetTalentLv GetLevelMaxExp GetLevelMax GetHeroList SortHeroAry GetHeroSoulList HaveHeroNew "
     "GetPlayerAttr HasVisitAttrSchool GetSchoolAttrTmpl TriggerPlayerUpgrade TriggerHeroUpgrade GetSkillPosOpenTmpl "
     "GetSkillPosStarOpenTmpl GetSkillUpgradeTmpl GetExSkillUpgradeTmpl CheckSkillUpgradeCost GetSkillUpgradeCost "
     "GetSkillUpgradeRevertCost GetHeroSkillExLevel GetHeroSkillHasMatch GetStarUpgradeTmpl GetMaxStar CanHeroUpgradeStar "
     "CanHeroUpgradeSkill HaveHeroCanUpStar HaveHeroCanUpSkill HaveHeroCanTrain GetTrainTmpl GetHallLvByTrainQueue "
     "GetTrainCrashTimes GetTrainCrashTmpl STRENGTH MAX_HERO"},
    {"soldier.soldiermanager",
     "GetSoldierTemplate GetSoldierAttrs GetSoldierActiveSkills GetSoldierUpLvTmpl GetSoldierLevelTag SetSoldierLevelTag "
     "SetSoldierExLevelTag GetSoldierExLevel checkUniteSkillCondition CanSoldierUpgradeUniteSkill CanSoldierUpgrade "
     "CanSoldierUnlock GetBarrackTmpl GetAllBarrackTmpl GetSoldierBuildLimit GetSoldierNeedBarrack GetSoldierStarNeedBarrack "
     "GetSoldierBuildNeedBarrack GetSoldierBuildQueue HaveSoldierTrain GetFastTrainCostGold GetSoldierPreBuildAmount "
     "GetSoldierLvLimit GetSoldierDataByTmplId GetMaxLevel GetSoldierFightPower GetSoldierStarPower GetTeamFightPower "
     "GetTeamInfoFightPower GetTotalFightPower GetRaceSoldiers GetRaceHaveNewSoldiers HaveSoldierUnlockRare SoldierIsOnTeam "
     "HaveSoldierCanUpgrade HaveSoldierCanUpgradeUniteSkill GetAllSoldiers TriggerNewSoldier HaveSoldierNew SpRace"},
    {"combat.combatmanager",
     "DoStartCombat PumpCombatListener CombatSetAtkArmy RoundStart CombatEnd BattleEnd CombatResult BuildTeamInfo "
     "BuildFieldFromCamera PlayCombatCamera PopWatchCombat CheckCombatLog CheckCombatLogs InitTemplate PlayerLvMonsterHeroLv "
     "ApplyPlayerLvMonster GetPrivatebuildingSkillLevelSum GetInspireSkillCountSum GetSiegeBuffExist CacheBattleTeam "
     "GetCachedBattleTeam CacheBattleBuilding GetCachedBattleBuilding field callback"},
    {"combatteam.combatteammgr",
     "GetTeamInfoByData GetTeamInfoByTmpl GetTeamInfoListByDsarmy GetTeamInfoListByWarcastellan GetTeamTemplate "
     "GetMonsterTemplate CreateTestTeam"},
    {"combatmap.combatmapmgr", "GetMapTemplate"},
    {"buff.buffmanager", "GetBuffEffectTmpl GetBuffTriggerTmpl"},
    {"spell.spellmanager", "GetSpellTmpl"},
    {"skill.skillmanager",
     "GetSkillTmpl GetSchoolName IsHeroLearnSkill GetHeroSkillExpTmpl GetHeroSkillResearch GetAvailableHeroSkill "
     "GetResearchHeroSkill GetHeroNewSkill"},
    {"city.citymgr",
     "GetBuildingTmpls GetBuildingTmpl GetBuildingTmplOne GetBuildingLevel onBuildingChange GetWorkingAmount "
     "GetFastBuildCostGold GetBuyWorkerTmpl GetBuyTrainerTmpl HaveBuildingCanBuild GetHeadQuarterAttrs GetChurchProtect "
     "GetMaxTeam GetSpRaceLimit GetTeamSoldierTmplLimit GetHeroExp GetCurrencyIncrease GetSoldierSchoolAttr GetWallDesc "
     "GetEmbassyTmpl GetVaultTmpl GetRecruitTmpl GetWallTmpl GetTurretTmpl GetSkillLevelLimit GetMagicTowerMagic "
     "GetHeroTowerTmpl GetStorageTmpl GetOreTmpl GetSoldierSchoolTmpl GetWallProtectTmplAll GetWallProtectTmpl "
     "GetTeamBuildinglv GetTeamSoldierTmplLimitLv GetTeamSpRaceLimit GetChurchProtectSource GetChurchSoldierLv "
     "PreCalcOreAmount OpenFuncView IsCanOpenFuncView SetCitySceneOptBuilding SetTouchUsed IsTouchUsed SetHorseMoved "
     "IsHorseMoved lastBgInfo BuildingFunc_CurrencyIncrease2"},
    {"barrack.barrackmgr", "GetLvTmpl IsCanDecompose HaveFreeTimes m_tBarrackItem"},
    {"tavern.tavernmgr", "GetExhibitionTmpl GetTavernLvTmpl GetTavernPowerTmpl HaveFreeTimes CheckTavern"},
    {"team.teammgr",
     "GetAllTeams CanTeamAddSoldier HaveTeamAddSoldier HavaSoldierCanUpgrade GetAllVeteranSoldiers HaveTeamIdle GetReliveCost "
     "DoTeamAutoAdd"},
    {"liveness.livenessmgr",
     "GetLivenessTmpls GetLivenessValue GetLiveBonusTmpls GetLiveBonusDropList GetForceBonusDropTmpl GetForceBonusTime "
     "GetForceNextBonusTime GetLiveActivityList GetLiveActivityTmpls GetLiveActivityTmplByActype"},
    {"campaignmap.campaignmapmgr",
     "WAR_ACTIVITY_TYPE AREA_SIZE GetWarCampaignTmpl GetMapId GetSeasonTime GetWarCampaignLevelTmpl "
     "GetWarCampaignlvTmplByWarlevel GetWarStatusConfig GetWarNewFunc GetCurWarActivityType getWarActivityTimeTmpl "
     "canSurrender m_tMapConfig currentMapId m_pathBreakMap loadMapConfig GetCityConfig IsWarBigCity GetWarCitySubTmpl "
     "GetWarPathBreakTmpl BuildPathKey GetPathCity IsCityCanMove GetMovePath GetCheckPath GetRaidStatus "
     "GetHighestLevelBigCity GetNotPowerHighestLevelBigCity GetPowerHighestLevelBigCity "
     "GetUpgradablePowerHighestLevelBigCity GetUpgradableGoldHighestLevelBigCity GetNotPowerNearestBigCity "
     "GetPowerNearestBigCity GetNearestEnemySmallCity GetWarMapTmpl IsCityHomePlace GetWarCityArmyTmpl GetCityNpcLv "
     "GetCityNpcAmount GetWarCityNpcDropCofig GetGuideCityDurable GetGuideCityCanMove GetWarCityCofig "
     "GetWarCityBuildingPowerTmpl GetWarCityBuildingTmpl GetWarCityBuildingTmpls GetWarCityBuildingUpgradeTmpl "
     "SumWarCityPublicBuild GetWarBuildOreAddPrecent GetCityWorkTmpl GetWarJewelTmpl GetHomePlaceName GetPlayerHomeCityId "
     "GetPlayerHomeCityIdNew GetCountryRank getTotalForce GetCountryWorkName GetCountryWorkTmpl GetWarTitleTmpl "
     "GetWarCarTmpl GetWarDeclareTmpl GetTransArmyTmpl GetInvestigateCost GetHeroTips GetWarTaskTmpl GetWarTaskDropTmpl "
     "GetWarTreasureConfig GetWarCountryRankTmpl GetWarDevoteRankTmpls GetWarDevoteRankTmpl GetWarPreoverRankTmpls "
     "GetWarBattleRankTmpls GetWarRankRewar GetLostCityReward GetWarCountryFightTmpl getWarResultRewardTmpl "
     "getWarLevelUpRewardTmpl PopWarCountryUpgrade SetUnderAttackWarning _pathBreakOpeningFront _pathBreakOpeningPop "
     "IsCityCantReachByBarrier isOverCampaignView destroyWarCampaignData checkExitSeason markSurrender isSurrender "
     "CITY_OPT_TYPE VIEW_EVENT openCityId GoToCity triggerWarCityOpt onTouchCity SetWarCityIconScale "
     "EnterCityBattle WatchCityBattle VisitPlayerArmy checkAttackWarCityGuide OnWarMoveArmySent SetAssasinBattleTeam "
     "AssasinBattleTeamFront AssasinBattleTeamPop battleTeamDropCallBack GetBattleScreenChangeId ClearBattleScreenChangeId "
     "heroData cityId waitView mailExItem CheckCountryBoxRefresh CheckHasBox OnNoticeRefreshTreasure IsCommunicateDot"},
    {"worldmap.mapmanager",
     "GetMapID GetPlayerPos GetMapConfig GetMapResSheet GetTransferTmpl getTransferMap GetDiscoveryInfo GetMapExploreBuilding "
     "getExplorePos getBoxExplorePos IsInCity GetMapExploreCfg tTreasureDesc PushBlinkPosition PopBlinkPosition PopBuildingOpen "
     "OpenFog IsFogOpen GetFoodConsume"},
    {"worldmap.buildingmanager",
     "GetBuildingTmpl GetOutpostTmpl GetMapMonsterLimitTmpl IsBuildingOccupied IsBuildingOpened IsBuildingDiscovered "
     "GetResLvOccypyNum GetOccupiedResNum GetResBuildingTmplList"},
    {"worldmap.respoint", "GetResPointTmpl GetGatherRemainTime GetResPointCdTime"},
    {"worldmap.bootcamp", "GetBootCampTmpl GetMaxAmount RefreshSoldier"},
    {"worldmap.mine", "GetMineTmpl IsMineCollectable OreCollect"},
    {"ranking.rankmgr", "GetRankLevelList clearCache"},
    {"chat.chatmgr", "PopNewChat GetChatCofig FACE_TOTAL"},
    {"abyss.abyssmgr",
     "getTmpl getLayerTmpl getAbyssList isLocked getLayerList setCurrentAbyss getCurrentAbyss getCurrentLayer setAlreadyAnime "
     "getAlreadyAnime IsOpening IsHaveDot battlePrepare PumpCombatListener CombatSetAtkArmy battleEnd"},
    {"guide.guidewarmgr",
     "isGuide initPlayer enterGuideWar guideOver checkGuideOver getGuideCity getOriginalCity isGuideCity checkCityOwnCountry "
     "checkBigCityState getBigGuideCityId onCityChanged guidePlot openGuide1 openGuide2 finishGuide2 isEnterByGuide "
     "clearEnterByGuide watchPlay watchOver getGuideArmyTmpl"},
    {"campaignmap.officemgr",
     "getOfficerMap getSelfOffice getOfficeTmpl getPlayerOfficeTmpl SelfInApplyList getAppointList getAssembleCost "
     "isAssembleCity getKingArmy"},
    {"campaignmap.countryresourcemgr",
     "isOpening getResourceList getResourceTmpl getResourceTakeTmpl getResourceLogList getResourceCityList isCityHaveResource "
     "isCityHaveResourceHarvest getTaken getMaxTaken"},
    {"campaignmap.unionmgr", "unionInfo findIdInUnion isLeader IsDot MAX_MEMBER"},
    {"campaignmap.holyactivitymgr", "GetRewardList ReqCurrentRank GetPlayerRank GetRankList"},
    {"arena.arenamgr",
     "getArenaTmpl getFightBuffTmpl getRestartCost getRewardTmpl getScoreGroupTmpl getGroupRewardTmpl GetArenaScoreGroupTmpl "
     "GetOwnerScoreGroupTmpl GetArenaScoreGroupRewardTmpl getArenaRankRewwardTmpl ArenaIsHaveDot IsSystemShow battlePrepare "
     "PumpCombatListener CombatSetAtkArmy battleEnd isAuto"},
    {"alliance.alliancemanager",
     "GetGuildTmpl GetMaxMember GetMaxExp GetTitle HaveAuthority GetMemberDataByDevote GetLoanIncrement GetRefundRate "
     "IsHaveNewCommunicate WatchNewCommunicate IsHaveDevoteReward IsHaveApply WatchApply IsHaveNews GetDevoteRewardTmpl "
     "GetLoanLimit CheckInput ReqAllAllianceData ReqAllianceMemberData ReqAllianceApplyData haveAllianceToJoin haveFreeCreate "
     "guildLvTmpl guildAuthorityTmpl NAME_CHANGE_PRICE"},
    {"activity.activitymgr",
     "GetActivityList GetActivityPageDef GetCurSignTmplAry GetTaskList GetDailySellTemplate GetGrowupPlanlist GetGreatValueTmpl "
     "CheckHasDinnerTime ReturnHasDinnerTime getTimeStr GetPaymentTmpl GetPaymentAry GetPaymentCostType GetPaymentCost "
     "HaveMonthlyCard GetQuessaProducts GetCurTimePaytimeLimit CheckPaytimeLimitBuyOver DoPaymentBuy ExecutePaymentBuy "
     "GetRechargeList GetRechargeTmpl JudgeSingleRewardCanget HaveRechargeRewardGet m_tAimTmplate actTimeDropAry m_paymentTmpl "
     "rechargeTimeTmpl ACTIVITY_PAYMENT_TYPE RechargeActivityDef"},
    {"task.taskmgr",
     "GetTaskTmpl GetTaskValue GetChapterTmpl GetChapterRelationTmpl GetCurrentChapterId GetChapterValue HaveChapterReward "
     "DoTaskTmplGoTo ResumeGoTo TriggerOpt TriggerCondition CloseView ClearUpView"},
    {"plot.plotmgr", "GetPlotTmpl ForceOpenPlot TriggerPlot openPlotCount"},
    {"guide.guidemgr",
     "Trigger PauseTrigger OnGuideViewClose OnPlotViewClose TriggerGuide TriggerClientGuide AddClientGuide GetGuideTmpl "
     "GetLsTempGuideTriggerTmpl TriggerLsTempData IsFuncOpen SetFuncOpen TriggerFuncOpen"}};

struct ScriptFunctions : OnlineGame {
    std::string Evaluate(const std::string& call) {
        std::string told;
        const script::Function function =
            script::Evaluate("function() return " + call + " end", call).AsFunction();
        for (const script::Value& result : function.CallAll(script::Args(nullptr, 0)))
            told += (result.type() == script::Type::Number ? "number" : result.Text()) + " ";
        return told;
    }
};

}  // namespace

TEST_F(ScriptFunctions, HandleAnyArguments) {
    const std::regex question("(Get|get|Have|Hava|Has|Is|is|Can|check|GetCan|PreCalc).*");
    const char* const arguments[] = {
        "",         "1",      "0, 0, 0, 0, 0", "-1, -1, -1, -1",      "99999, 99999",
        "'x', 'y'", "{}, {}", "{{}, {}}, 1",   "AppStatic, AppStatic"};
    int answers = 0;
    for (const auto& [manager, names] : offered) {
        std::istringstream list(names);
        for (std::string name; list >> name;) {
            ASSERT_TRUE(FindManager(manager).FindMember(name)) << manager << "." << name;
            if (!std::regex_match(name, question) || FindManager(manager).FindMember(name)->isField) continue;
            for (const std::string given : arguments) try {
                    Evaluate("AppStatic:getManager('" + manager + "'):" + name + "(" + given + ")");
                    ++answers;
                } catch (const script::Error&) {  // errors about unsuitable arguments are fine
                }
        }
    }
    TakeErrors();
    EXPECT_GT(answers, 700);
}

TEST_F(ScriptFunctions, ReturnTheExpectedValues) {
    World().FindOrThrow<record::player>().Set({.coin = 7});
    SyncWorld();
    const std::pair<const char*, const char*> calls[] = {
        {"cost.costmgr').CheckCost(1, 2, 5)", "true number "},
        {"cost.costmgr'):CheckCost(1, 2, 50)", "false number "},
        {"cost.costmgr'):CheckCost(2, 1, 1)", "false number "},
        {"actpoint.actpointmgr').GetCurrentActPoint(2)", "nil "},
        {"currency.currencymanager').CURRENCY_NAME[9]", "token "},
        {"currency.currencymanager'):GetCurrencyGotoDesc(99)", " "},
        {"soldier.soldiermanager'):GetRaceSoldiers(6)[1].name ~= nil", "true "},
        {"soldier.soldiermanager'):GetSoldierFightPower(9999, 1)", "nil "},
        {"hero.heromanager'):GetHeroAttrs(0, 312, 1, 1).soldiers > 0", "true "},
        {"hero.heromanager'):GetHeroList()[1].tag", "hero "},
        {"city.citymgr'):GetWallProtectTmpl(0)", "table number "},
        {"city.citymgr'):GetMaxTeam(1) <= AppStatic:getManager('city.citymgr'):GetMaxTeam()", "true "},
        {"drop.dropmanager'):MergeDropAry({{type = 1, param = 2, amount = 3}}, {{type = 1, param = 2, amount = 4}})[1].amount == 7",
         "true "},
        {"drop.dropmanager'):PopRemoteDrop(12345)", "nil "},
        {"liveness.livenessmgr'):GetLivenessValue()", "number number "},
        {"item.forgemanager'):getCurrentUp()", "false nil number "},
        {"playerdata.playerdatamgr'):GetPlayerDataOne('player', {coin = 7}).coin == 7", "true "}};
    for (const auto& [call, result] : calls)
        EXPECT_EQ(Evaluate("AppStatic:getManager('" + std::string(call)), result) << call;

    EXPECT_EQ(
        Evaluate(
            "AppStatic.common.LogicGlobalDef.Mail_PushAmount == 8, AppStatic.message.MSG_TAG.Base_ClientOpt, BaseUtil == "
            "AppStatic.component.baseUtil"),
        "true number true ");
    EXPECT_EQ(
        Evaluate(
            "AppStatic.component.viewUtil.FindSceneView('nowhere'), AppStatic.component.timeUtil.FormatTime('%.2mm:%.2ss', 90)"),
        "nil 01:30 ");
    EXPECT_EQ(
        Evaluate(
            "(function() local queue = BaseQueue.create() queue:PushBack('a') queue:PushBack('b', 'c') queue:PushBack('d') "
            "local b, c = queue:PopById(2) return b .. c .. queue:PopFront() .. queue:PushBack('e') .. queue:PushBack('f') .. "
            "queue:PushBack('g') .. queue:Size() end)()"),
        "bca1244 ");
    EXPECT_EQ(
        Evaluate(
            "(function() local queue = AppStatic.common.PriorityQueue.create(function(i) return i[1] end, function(a, b) return "
            "a[2] < b[2] end) queue:pushData({'a', 3}) queue:pushData({'b', 1}) queue:pushData({'c', 2}) queue:front()[2] = 9 "
            "queue:changeData('b') return queue:popFront()[1] .. queue:popFront()[1] .. queue:popFront()[1] end)()"),
        "cab ");
    EXPECT_EQ(
        Evaluate(
            "AppStatic.common.SyncTimer.GetLocalTime(AppStatic.common.SyncTimer.GetLocalDate(86400)) == 86400"),
        "true ");
    Evaluate("BaseUtil.FloatMsg('你好', true)");
    EXPECT_TRUE(RunUntil([&] { return Text("FloatMsg") == "你好"; }));
    Evaluate("printErrorWithoutThrow('%s of %d', 'one', 2)");
    EXPECT_EQ(TakeErrors().size(), 1u);
}
