{limitLevel=5,limitLevelDesc="领主等级达到5级，才可在世界频道发言，区域频道现在就可以"}
