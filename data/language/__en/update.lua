return {
    ["游戏程序遭遇破坏，请重新下载安装包"] = "The game's files are damaged. Please install the game again.",
    ["游戏程序已更新({1}-{2})，请重新下载安装包"] = "A new game has come out ({1}-{2}). Please download and install it.",
    ["游戏需要更新，当前并非WIFI网络环境，确定需要继续吗？"] = "The game needs an update, and you aren't on Wi-Fi. Download it now?",
    ["无法链接服务器，请检查您的网络设置，或尝试重新链接"] = "The server can't be reached. Please check your network, or try again. Network: ",
    ["无法链接服务器，正在重新尝试……{1}"] = "The server can't be reached. Trying again... {1}",
    ["游戏无法打开窗口：{1}"] = "The game can't open its window: {1}",
    ["存储空间不足，请清理后重试"] = "The device is full. Please make room, then try again.",
    ["无法保存更新（{1}），将以当前版本进入游戏"] = "The update can't be saved ({1}). You play the version you have.",
    ["无法验证服务器。请检查设备的日期和时间；若无误，请稍后重试"] = "The server can't be verified. Check this device's date and time. If they are right, try again later.",
    ["正在检查游戏版本……"] = "Looking for a new version...", ["正在更新版本信息……"] = "Reading what is new...",
    ["正在下载更新……"] = "Downloading the update...",
    ["正在下载更新  {1}/{2}"] = "Downloading the update  {1}/{2}", ["更新完成"] = "Up to date",
}
