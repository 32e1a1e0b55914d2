return {
    WarCam_UpgradeWarLevel = { "Describe this" },
}
